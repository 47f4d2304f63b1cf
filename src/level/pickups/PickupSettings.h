#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "presentation/assets/AssetReference.h"

// These settings describe the currency and the treat boxes on the ground. Their prefabs are the same in every campaign,
// but each campaign gives them its own looks.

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
