#pragma once
#include "core/types/LevelObjectTypes.h"
#include "presentation/assets/AssetReference.h"

struct ResourceVisualInfo {
    BuildingResourceTypes BuildingResourceType = BuildingResourceTypes::Gummies;
    AssetReference FactoryJubble;  // the sweet that a building displays
    AssetReference FactoryBox;     // a box of these sweets, on the building's conveyor
    FIELDS(BuildingResourceType, FactoryJubble, FactoryBox)
};

// The looks of the sweets that buildings make.
struct IncomeResourceVisuals : AssetObject {
    std::vector<ResourceVisualInfo> AllIncomeResourceVisuals;

    // Returns null, and writes to the log, for a type that is not listed.
    const ResourceVisualInfo* GetResourceVisualsInfo(BuildingResourceTypes resourceType) const;
};
