#include "level/layout/LevelLayoutSettings.h"

#include "engine/base/error.h"

CONTENT(LevelLayoutSettings, _barrierInfo, _metaObstacleInfo, _derizurodoruObstacleInfo,
        _obstacleVariationToObstacleInfoDict, _incomeGeneratorVariationToFactoryInfoDict, _gateVariationToGateInfoDict)

template <class Variation>
static const AssetReference& find(const std::map<Variation, AssetReference>& infos, Variation variation,
                                  const char* info) {
    const auto found = infos.find(variation);
    if (found != infos.end()) return found->second;
    throw Error("LevelLayoutSettings.Get{}: Could not find {} for Variant \"{}\"", info, info, enumName(variation));
}

const AssetReference& LevelLayoutSettings::GetObstacleInfo(ObstacleVariationTypes variation) const {
    return find(_obstacleVariationToObstacleInfoDict, variation, "ObstacleInfo");
}

const AssetReference& LevelLayoutSettings::GetIncomeGeneratorInfo(IncomeGeneratorVariationTypes variation) const {
    return find(_incomeGeneratorVariationToFactoryInfoDict, variation, "IncomeGeneratorInfo");
}

const AssetReference& LevelLayoutSettings::GetGateInfo(GateVariationTypes variation) const {
    return find(_gateVariationToGateInfoDict, variation, "GateInfo");
}
