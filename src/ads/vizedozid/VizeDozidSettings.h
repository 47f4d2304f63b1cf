#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct IAPData;

struct VizeDozidSettings : AssetObject, IDynamicConfig {
    double DamageMultiplier = 2;  // multiplies the damage of all workers while he is there
    int MaxedOutInMins = 0;       // a stay is not extended if it would then end this long from now, or later
    std::vector<Asset<IAPData>> VizeDozidIAPs;  // the products that sell his time, the shortest time first
    int StartingIndex = 0;                      // the place of the product that is offered first
    float OfflineSimulationDuration = 2;        // real seconds in which the time away is replayed
};
