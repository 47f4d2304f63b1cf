#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// Names what the testers' pages show in the world: a prefab and a material.
struct DebugSettings : AssetObject {
    AssetReference SelectorPrefab;  // marks the thing that is being inspected
    AssetReferenceMaterial PathMaterial;
};
