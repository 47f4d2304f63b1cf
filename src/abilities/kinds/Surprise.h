#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/displays/ObstacleLooks.h"
#include "core/config/ValueDefinition.h"

struct ObstacleItemDropTableItem {
    float Weight = 0;
    ObstacleRewardTypes RewardType{};
    FIELDS(Weight, RewardType)
};
struct ObstacleItemDropTable {
    std::vector<ObstacleItemDropTableItem> dropTableItems;
    FIELDS(dropTableItems)
};

// When a building is activated, some obstacles in its section turn into presents with a new reward.
struct SurpriseAbility : BaseAbility {
    ValuesPerLevel ObstacleReplaceCount;
    int SupportedObstacleRewardsMask = -1;  // bit mask of the ObstacleRewardTypes whose obstacles can become presents
    int SystemPriority = 25;  // if several features replace an obstacle's model, the highest priority wins
    ::ObstacleItemDropTable ObstacleItemDropTable;

    std::string GetScalableDisplayValue(int level) const override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct SurpriseSequenceSettings : ObstacleLookSettings {};
