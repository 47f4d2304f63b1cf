#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/StatTypes.h"
#include "engine/data/content.h"

// One bonus of a gate. Its value is a factor, the divisor of a price, seconds, or something to add; see
// CheckPointStatService::ModifyValue.
struct CheckPointStatData {
    LocID DisplayName;
    std::string IconAddress;
    CheckPointStatTypes StatType{};
    float Value = 0;
    FIELDS(DisplayName, IconAddress, StatType, Value)
};

// The bonuses that each opened gate grants.
struct CheckPointStatSettings : AssetObject, IDynamicConfig {
    std::vector<CheckPointStatData> AllCheckPointStats;

    void PreLoad() override;
};
