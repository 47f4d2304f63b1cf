#pragma once
#include <string_view>

class FieldReader;
class Json;

// Applies a change document to assets, in memory only. The document lists assets and their fields:
//
//   {"Workers": [
//     {"Key": "StartingCost", "Value": 5},                                  enums by number, assets by name
//     {"Key": "Rates", "NestedChanges": [{"Key": "7", "Value": 1.5}]},      the list grows if necessary
//     {"Key": "RemakeList_Cards", "NestedChanges": [{"Value": "Fudge"}]}    replaces a whole list of assets
//   ]}
//
// "NestedChanges" can also change records, maps, other assets and curves ("keys", "Count", "preWrapMode",
// "postWrapMode"). Setting "RewardType" resets "RewardData" to an empty object. Invalid entries are logged and skipped.
// Assets that this build does not have are skipped silently. If several assets have the same name, include the folder.
// A change does not reach assets whose files inherit from the changed one ("like"): list those as well.
void ApplyChangesFromJson(std::string_view document);

// Validates and completes the changed assets. Call this after the last document: it may remove list entries, and the
// indices in a later document would then refer to the wrong ones.
void CompleteChangedAssets();

// Validates a change document without applying it. Reports each entry that would be skipped, with its line.
void CheckChanges(const Json& document, FieldReader& mistakes);
