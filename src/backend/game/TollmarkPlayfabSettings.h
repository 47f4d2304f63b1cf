#pragma once
#include "engine/data/content.h"

// The game as its backend knows it.
struct TollmarkPlayfabSettings : AssetObject {
    std::string TitleId;
    std::string ProjectNamespace;  // of telemetry events
    bool UsePartitionedSaveData = false;
};
