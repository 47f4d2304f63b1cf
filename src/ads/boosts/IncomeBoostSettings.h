#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/OfferTypes.h"
#include "engine/data/content.h"

// What a video does to the income.
struct IncomeBoostSettings : AssetObject, IDynamicConfig {
    IncomeBoostTypes IncomeBoostType = IncomeBoostTypes::None;
    int MinutesPerBoost = 60;
    int MaxMinutes = 180;           // so far ahead it may end
    int LeastMinutesOfAVideo = 15;  // one that would add less is not offered
    double IncomeMultiplier = 2;
    std::string IconAddress;  // of the side button
};
