#pragma once
#include <string_view>

class FieldReader;
class Json;

// Changes assets, in memory only, by a document that names assets and their fields:
//
//     {"Workers": [
//         {"Key": "StartingCost", "Value": 5},                  enumerations by their number, assets by their name
//         {"Key": "Rates", "NestedChanges": [{"Key": "7", "Value": 1.5}]},       a list grows as far as it has to
//         {"Key": "RemakeList_Cards", "NestedChanges": [{"Value": "Fudge"}]}     a list of assets is made anew
//     ]}
//
// "NestedChanges" also lead into records, maps, other assets and curves ("keys", "Count", "preWrapMode",
// "postWrapMode"). A new "RewardType" brings empty "RewardData" of its kind. An entry that does not fit is logged and
// skipped. An asset that this build does not have is skipped silently. If several assets have the same name, the folder
// must be named too.
void ApplyChangesFromJson(std::string_view document);

// Checks and completes the changed assets. Call this after the last document: it may take entries out of a list, and a
// later document would then change the wrong ones.
void CompleteChangedAssets();

// Reports the entries that would be skipped, each with its line, and changes nothing.
void CheckChanges(const Json& document, FieldReader& mistakes);
