#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// Assets that the debug pages display in the level.
struct DebugSettings : AssetObject {
    AssetReference SelectorPrefab;  // marks the inspected object
    AssetReferenceMaterial PathMaterial;
};
