#pragma once
#include "backend/client/ClientSettings.h"
#include "engine/data/content.h"

// Settings for the connection to the backend.
struct TollmarkPlayfabSettings : AssetObject {
    std::string TitleId;
    std::string ProjectNamespace;  // the namespace of telemetry events
    bool UsePartitionedSaveData = false;
    struct ClientSettings ClientSettings;
    // If CatalogVersion is set, the cached catalog is reused until that version changes.
    PlayFabVersionLookup PlayFabVersion;
};
