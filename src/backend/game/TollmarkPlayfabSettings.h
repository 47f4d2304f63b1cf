#pragma once
#include "backend/client/ClientSettings.h"
#include "engine/data/content.h"

// The settings with which the game uses its backend.
struct TollmarkPlayfabSettings : AssetObject {
    std::string TitleId;
    std::string ProjectNamespace;  // the namespace of telemetry events
    bool UsePartitionedSaveData = false;
    struct ClientSettings ClientSettings;
    PlayFabVersionLookup PlayFabVersion;  // with a CatalogVersion, the catalog is downloaded only when that changes
};
