#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "presentation/assets/AssetReference.h"

// Settings for currency and treat boxes on the ground. The base prefabs are the same in every campaign, but each
// campaign can have its own visuals.

struct GlobalLevelCurrencySettings : AssetObject {
    AssetReference LevelCollectableCurrencyModelPrefab;
};

struct LevelCurrencyVisuals {
    ::CurrencyTypes CurrencyTypes{};
    AssetReference CollectableCurrencyTypesVisual;
    FIELDS(CurrencyTypes, CollectableCurrencyTypesVisual)
};

struct LevelCurrencySettings : AssetObject, IDynamicConfig {
    std::vector<LevelCurrencyVisuals> AllLevelCurrencyVisuals;
};

struct GlobalTreatBoxSettings : AssetObject {
    AssetReference LevelTreatBoxModelPrefab;
};

struct LevelTreatBoxVisuals {
    ObstacleRewardTypes ObstacleType{};
    AssetReference CollectableTreatBoxVisual;
    FIELDS(ObstacleType, CollectableTreatBoxVisual)
};

struct LevelTreatBoxSettings : AssetObject, IDynamicConfig {
    std::vector<LevelTreatBoxVisuals> AllTreatBoxVisuals;
};
