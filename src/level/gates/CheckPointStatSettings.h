#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/StatTypes.h"
#include "engine/data/content.h"

// A stat bonus granted by a gate. How Value is applied depends on StatType; see CheckPointStatService::Apply.
struct CheckPointStatData {
    LocID DisplayName;
    std::string IconAddress;
    CheckPointStatTypes StatType{};
    float Value = 0;
    FIELDS(DisplayName, IconAddress, StatType, Value)
};

// The stat bonuses that each opened gate grants.
struct CheckPointStatSettings : AssetObject, IDynamicConfig {
    std::vector<CheckPointStatData> AllCheckPointStats;

    void PreLoad() override;
};
