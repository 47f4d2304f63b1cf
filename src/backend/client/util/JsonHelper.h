#pragma once
#include "engine/data/json.h"

// Compares JSON values and says how they differ. Times are texts here, and are compared as such.
namespace JsonHelper {

bool IsJTokenTrue(const Json& value);  // true also for the text "true", in upper or lower case
// Tells whether the values are equal. Two objects may differ in the member that `ignoreKey` names.
bool BetterDeepEquals(const Json& a, const Json& b, std::string_view ignoreKey = "");
// Turns a text that holds an object into that object, unless the text is short.
void ConvertJTokenStringToObject(Json& value, int minimumStringLength);

// Returns {"+": new, "-": old} for each change, within objects by the names of their members; lists count as sets.
// Texts longer than `maxStringLength` are cut, unless that is 0.
Json FindDiff(const Json& current, const Json& model, int maxStringLength);
std::vector<std::string> CompressDiff(const Json& diff);  // a line for each change: "Gold.Amount: 2 -> 1"

}  // namespace JsonHelper
