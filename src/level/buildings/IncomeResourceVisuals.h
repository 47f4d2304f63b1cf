#pragma once
#include "core/types/LevelObjectTypes.h"
#include "presentation/assets/AssetReference.h"

struct ResourceVisualInfo {
    BuildingResourceTypes BuildingResourceType = BuildingResourceTypes::Gummies;
    AssetReference FactoryJubble;  // the sweet that a building has on show
    AssetReference FactoryBox;     // a box of them, on its conveyor
    FIELDS(BuildingResourceType, FactoryJubble, FactoryBox)
};

// How the sweets look that buildings make.
struct IncomeResourceVisuals : AssetObject {
    std::vector<ResourceVisualInfo> AllIncomeResourceVisuals;

    // Null, and a line in the log, for one that is not listed.
    const ResourceVisualInfo* GetResourceVisualsInfo(BuildingResourceTypes resourceType) const;
};
