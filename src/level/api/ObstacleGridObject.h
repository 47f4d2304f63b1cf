#pragma once
#include "core/types/GridObject.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// Data of the objects on a level's grid, as defined by the level's layout. Barriers are plain GridObjects.

ENUM(ObstacleKinds, Obstacle, Gate, IncomeGenerator, MetaObstacle)

constexpr bool IsTreatBox(ObstacleRewardTypes reward) {
    return reward >= ObstacleRewardTypes::TreatBoxA && reward <= ObstacleRewardTypes::TreatBoxC;
}

// An obstacle. The derived types are obstacles that cover a gate or a building, and magic obstacles, which workers
// cannot dig at.
struct ObstacleGridObject : GridObject {
    int LevelIndex = 0;  // how tough the obstacle is, counted from 0
    ObstacleVariationTypes ObstacleVariation{};
    ObstacleRewardTypes ObstacleRewardType{};  // Random: the reward comes from the layout's reward list
    bool ForceOverrideScalingLevel = false;    // scales rewards by OverrideScalingLevel, not by the player's progress
    int OverrideScalingLevel = 0;
    std::string OverrideDestroyParticle;
    std::string OverrideVisual;  // address of a prefab that replaces the theme's visuals; may be empty
    FIELDS(BASE(GridObject), LevelIndex, ObstacleVariation, ObstacleRewardType, ForceOverrideScalingLevel,
           OverrideScalingLevel, OverrideDestroyParticle, OverrideVisual)

    virtual ~ObstacleGridObject() = default;
    virtual ObstacleKinds Kind() const { return ObstacleKinds::Obstacle; }
    virtual bool EndsLevel() const { return false; }
    // Returns whether the obstacle covers a gate or a building.
    bool IsAStructure() const { return Kind() == ObstacleKinds::Gate || Kind() == ObstacleKinds::IncomeGenerator; }
};

struct GateGridObject : ObstacleGridObject {
    bool IsFinalGate = false;  // opening it ends the level
    GateVariationTypes GateVariation{};
    std::string ForceUnlockCardID;
    FIELDS(BASE(ObstacleGridObject), IsFinalGate, GateVariation, ForceUnlockCardID)

    ObstacleKinds Kind() const override { return ObstacleKinds::Gate; }
    bool EndsLevel() const override { return IsFinalGate; }
};

struct IncomeGeneratorGridObject : ObstacleGridObject {
    std::string IncomeGeneratorSettingsAddress;  // identifies the building
    IncomeGeneratorVariationTypes IncomeGeneratorVariation{};
    Asset<struct ChestRewardOverrideSettings> ActivationChestOverrideSettingsName;
    CardRarityTypes RequiredCardRarity{};  // rarity of the card that automates the building
    int RequiredCardLevel = 0;
    std::string UnlockOnActivationCardID;  // card unlocked on activation, in addition to the chest; may be empty
    FIELDS(BASE(ObstacleGridObject), IncomeGeneratorSettingsAddress, IncomeGeneratorVariation,
           ActivationChestOverrideSettingsName, RequiredCardRarity, RequiredCardLevel, UnlockOnActivationCardID)

    ObstacleKinds Kind() const override { return ObstacleKinds::IncomeGenerator; }
};

struct MetaObstacleGridObject : ObstacleGridObject {
    int MetaObstacleIndex = 0;  // index of the Wumble that the obstacle requires
    FIELDS(BASE(ObstacleGridObject), MetaObstacleIndex)

    ObstacleKinds Kind() const override { return ObstacleKinds::MetaObstacle; }
};
