#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// What the testers' pages show in the world.
struct DebugSettings : AssetObject {
    AssetReference SelectorPrefab;  // marks what is inspected
    AssetReferenceMaterial PathMaterial;
};
