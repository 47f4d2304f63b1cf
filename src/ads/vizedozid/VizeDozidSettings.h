#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct IAPData;

struct VizeDozidSettings : AssetObject, IDynamicConfig {
    double DamageMultiplier = 2;                // damage multiplier for all workers during the king's visit
    int MaxedOutInMins = 0;                     // a visit cannot be extended to this much remaining time or more
    std::vector<Asset<IAPData>> VizeDozidIAPs;  // the products for the king's visits, shortest visit first
    int StartingIndex = 0;                      // index of the product that is selected by default
    float OfflineSimulationDuration = 2;        // length of the offline replay, in real seconds
};
