#pragma once
#include <map>

#include "core/types/LevelObjectTypes.h"
#include "presentation/assets/AssetReference.h"

// The prefabs for the grid objects of all levels.
struct LevelLayoutSettings : AssetObject {
    const AssetReference& GetBarrierInfo() const { return _barrierInfo; }
    const AssetReference& GetMetaObstacleInfo() const { return _metaObstacleInfo; }
    const AssetReference& GetDerizurodoruObstacleInfo() const { return _derizurodoruObstacleInfo; }

    // These functions throw when a variation has no prefab.

    const AssetReference& GetObstacleInfo(ObstacleVariationTypes variation) const;
    const AssetReference& GetIncomeGeneratorInfo(IncomeGeneratorVariationTypes variation) const;
    const AssetReference& GetGateInfo(GateVariationTypes variation) const;

protected:
    AssetReference _barrierInfo, _metaObstacleInfo, _derizurodoruObstacleInfo;
    std::map<ObstacleVariationTypes, AssetReference> _obstacleVariationToObstacleInfoDict;
    std::map<IncomeGeneratorVariationTypes, AssetReference> _incomeGeneratorVariationToFactoryInfoDict;
    std::map<GateVariationTypes, AssetReference> _gateVariationToGateInfoDict;
};
