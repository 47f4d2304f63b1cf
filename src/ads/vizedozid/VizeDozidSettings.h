#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct IAPData;

struct VizeDozidSettings : AssetObject, IDynamicConfig {
    double DamageMultiplier = 2;                // of all workers, while he is there
    int MaxedOutInMins = 0;                     // nothing is sold that would make him stay so long from now
    std::vector<Asset<IAPData>> VizeDozidIAPs;  // the smallest first; the first reward of each is his time
    int StartingIndex = 0;                      // of the one that is offered first
    float OfflineSimulationDuration = 2;        // real seconds in which the time away is replayed
};
