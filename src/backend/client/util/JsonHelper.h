#pragma once
#include "engine/data/json.h"

// Compares JSON values and describes their differences. Timestamps are compared as strings.
namespace JsonHelper {

bool IsJTokenTrue(const Json& value);  // also true for the string "true", ignoring case
// Returns whether the values are equal. If both are objects, ignores their member `ignoreKey`.
bool BetterDeepEquals(const Json& a, const Json& b, std::string_view ignoreKey = "");
// If the value is a string that contains a JSON object, replaces it with that object. Strings shorter than
// `minimumStringLength` stay unchanged.
void ConvertJTokenStringToObject(Json& value, int minimumStringLength);

// Returns the differences between `model` (old) and `current` (new). A changed value becomes {"+": new, "-": old}; an
// object contains only its changed members. Lists are compared as sets. Long strings may be truncated.
Json FindDiff(const Json& current, const Json& model, int maxStringLength);
std::vector<std::string> CompressDiff(const Json& diff);  // a line for each change: "Gold.Amount: 2 -> 1"

}  // namespace JsonHelper
