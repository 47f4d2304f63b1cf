#pragma once
#include "engine/data/json.h"

// Compares JSON values and says how they differ. Times are texts here, and are compared as such.
namespace JsonHelper {

bool IsJTokenTrue(const Json& value);  // true also for the text "true", in upper or lower case
// Tells whether the values are equal. Two objects may differ in the member that `ignoreKey` names.
bool BetterDeepEquals(const Json& a, const Json& b, std::string_view ignoreKey = "");
// Turns a text that holds an object into that object, unless the text is short.
void ConvertJTokenStringToObject(Json& value, int minimumStringLength);

// Returns how `current` differs from `model`. A change is {"+": new, "-": old}; for objects, the result names the
// members that have changes. Lists are compared as sets. Long texts are cut.
Json FindDiff(const Json& current, const Json& model, int maxStringLength);
std::vector<std::string> CompressDiff(const Json& diff);  // a line for each change: "Gold.Amount: 2 -> 1"

}  // namespace JsonHelper
