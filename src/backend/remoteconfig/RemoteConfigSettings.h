#pragma once
#include "engine/data/content.h"

// A variant of an A/B test, with its changes. Players keep the variant that they were first assigned: from their second
// start on, they get these changes even if the backend serves another variant.
struct FallbackRemoteData {
    std::string VarientKey;
    Json VarientJson;  // a change document, as an object or as a string
    FIELDS(VarientKey, VarientJson)
};

struct GroupedFallbackRemoteData {  // the variants of one A/B test
    std::string RemoveABTest;       // a note for the designers
    std::vector<FallbackRemoteData> LinkedFallBackData;
    FIELDS(RemoveABTest, LinkedFallBackData)
};

// The A/B tests in which players keep the variant that they were first assigned.
struct GlobalABTestFallbackRemoteConfigSettings : AssetObject {
    std::vector<GroupedFallbackRemoteData> GroupedFallbackData;
    // Returns null if no group has this variant.
    const GroupedFallbackRemoteData* TryGetGroupData(std::string_view variant) const;
};

// Config changes that a tester has made on this device. They are stored as a list in the preferences.
struct LocalRemoteConfigData {
    static constexpr const char* LocalRemoteConfigKey = "LocalRemoteConfigKey";
    bool Active = false;
    std::string Key, Value;  // Key is only a label; Value is the change document
    FIELDS(Active, Key, Value)
};
