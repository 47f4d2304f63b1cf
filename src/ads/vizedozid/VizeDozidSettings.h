#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct IAPData;

struct VizeDozidSettings : AssetObject, IDynamicConfig {
    double DamageMultiplier = 2;                // multiplies the damage of all workers while the king is there
    int MaxedOutInMins = 0;                     // no visit is sold that would end this long from now, or later
    std::vector<Asset<IAPData>> VizeDozidIAPs;  // the products that sell the king's time, the shortest time first
    int StartingIndex = 0;                      // the place of the product that is offered first
    float OfflineSimulationDuration = 2;        // real seconds in which the time away is replayed
};
