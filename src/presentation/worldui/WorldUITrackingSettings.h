#pragma once
#include "presentation/assets/AssetReference.h"

struct PreLoadedUI {
    AssetReference UIPrefab;
    int SpawnAmount = 0;
    FIELDS(UIPrefab, SpawnAmount)
};

// Names the elements that float over the things of a level.
struct WorldUITrackingSettings : AssetObject {
    AssetReference ManagerPrefab;             // a prefab with a UIWorldTrackingManager
    std::vector<PreLoadedUI> ALLPreloadedUI;  // made before a level needs them
};
