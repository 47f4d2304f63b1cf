#pragma once
#include "backend/client/ClientSettings.h"
#include "engine/data/content.h"

// The game as its backend knows it.
struct TollmarkPlayfabSettings : AssetObject {
    std::string TitleId;
    std::string ProjectNamespace;  // of telemetry events
    bool UsePartitionedSaveData = false;
    struct ClientSettings ClientSettings;
    PlayFabVersionLookup PlayFabVersion;  // with a CatalogVersion, the catalog is downloaded only when that changes
};
