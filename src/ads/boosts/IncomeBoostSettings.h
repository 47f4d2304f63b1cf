#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/OfferTypes.h"
#include "engine/data/content.h"

// Settings of the income boost that the player gets for watching a video.
struct IncomeBoostSettings : AssetObject, IDynamicConfig {
    IncomeBoostTypes IncomeBoostType = IncomeBoostTypes::None;
    int MinutesPerBoost = 60;
    int MaxMinutes = 180;           // videos cannot extend the remaining time beyond this
    int LeastMinutesOfAVideo = 15;  // a video that would add less time is not offered
    double IncomeMultiplier = 2;
    std::string IconAddress;  // the icon of the side button
};
