#pragma once
#include "engine/data/json.h"

// Compares JSON values and says how they differ. Times are texts here, and are compared as such.
namespace JsonHelper {

bool IsJTokenTrue(const Json& value);  // also the text "true", in any case
// Two objects may differ in the member that `ignoreKey` names.
bool BetterDeepEquals(const Json& a, const Json& b, std::string_view ignoreKey = "");
// A text that holds an object becomes that object, unless the text is short.
void ConvertJTokenStringToObject(Json& value, int minimumStringLength);

// {"+": new, "-": old} for what has changed, within objects by the names of their members; lists count as sets. Texts
// longer than `maxStringLength` are cut, unless that is 0.
Json FindDiff(const Json& current, const Json& model, int maxStringLength);
std::vector<std::string> CompressDiff(const Json& diff);  // a line for each change: "Gold.Amount: 2 -> 1"

}  // namespace JsonHelper
