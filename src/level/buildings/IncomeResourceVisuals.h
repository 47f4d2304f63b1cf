#pragma once
#include "core/types/LevelObjectTypes.h"
#include "presentation/assets/AssetReference.h"

struct ResourceVisualInfo {
    BuildingResourceTypes BuildingResourceType = BuildingResourceTypes::Gummies;
    AssetReference FactoryJubble;  // the sweet displayed on a building
    AssetReference FactoryBox;     // a box of these sweets, shown on the conveyor
    FIELDS(BuildingResourceType, FactoryJubble, FactoryBox)
};

// Prefabs for the sweets that buildings produce.
struct IncomeResourceVisuals : AssetObject {
    std::vector<ResourceVisualInfo> AllIncomeResourceVisuals;

    // Returns null and logs an error if the type is not listed.
    const ResourceVisualInfo* GetResourceVisualsInfo(BuildingResourceTypes resourceType) const;
};
