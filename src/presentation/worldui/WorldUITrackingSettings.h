#pragma once
#include "presentation/assets/AssetReference.h"

struct PreLoadedUI {
    AssetReference UIPrefab;
    int SpawnAmount = 0;
    FIELDS(UIPrefab, SpawnAmount)
};

// Settings for the UI elements that float above level objects.
struct WorldUITrackingSettings : AssetObject {
    AssetReference ManagerPrefab;             // a prefab with a UIWorldTrackingManager
    std::vector<PreLoadedUI> ALLPreloadedUI;  // elements that are created in advance
};
