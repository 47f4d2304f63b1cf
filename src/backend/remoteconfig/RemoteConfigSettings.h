#pragma once
#include "engine/data/content.h"

// A variant of a split test, with the changes that its players get from their second start on, whichever variant the
// backend then serves.
struct FallbackRemoteData {
    std::string VarientKey;
    Json VarientJson;  // a document of changes, or its text
    FIELDS(VarientKey, VarientJson)
};

struct GroupedFallbackRemoteData {  // the variants of one test
    std::string RemoveABTest;       // a note for the designers
    std::vector<FallbackRemoteData> LinkedFallBackData;
    FIELDS(RemoveABTest, LinkedFallBackData)
};

// The split tests in which a player stays with the variant that they had first.
struct GlobalABTestFallbackRemoteConfigSettings : AssetObject {
    std::vector<GroupedFallbackRemoteData> GroupedFallbackData;
    const GroupedFallbackRemoteData* TryGetGroupData(std::string_view variant) const;  // or null
};

// Changes that a tester has made on this device. The preferences hold a list of them.
struct LocalRemoteConfigData {
    static constexpr const char* LocalRemoteConfigKey = "LocalRemoteConfigKey";
    bool Active = false;
    std::string Key, Value;  // Key is a label, and Value the document of changes
    FIELDS(Active, Key, Value)
};
