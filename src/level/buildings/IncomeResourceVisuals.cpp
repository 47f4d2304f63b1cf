#include "level/buildings/IncomeResourceVisuals.h"

#include "engine/base/log.h"

CONTENT(IncomeResourceVisuals, AllIncomeResourceVisuals)

const ResourceVisualInfo* IncomeResourceVisuals::GetResourceVisualsInfo(BuildingResourceTypes resourceType) const {
    for (const ResourceVisualInfo& info : AllIncomeResourceVisuals) {
        if (info.BuildingResourceType == resourceType) return &info;
    }
    logError("IncomeResourceVisuals does not contain Resource {}", enumName(resourceType));
    return nullptr;
}
