#pragma once
#include "core/types/GridObject.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// The records of things that stand on the grid of a level. A barrier is a plain GridObject.

ENUM(ObstacleKinds, Obstacle, Gate, IncomeGenerator, MetaObstacle)

constexpr bool IsTreatBox(ObstacleRewardTypes reward) {
    return reward >= ObstacleRewardTypes::TreatBoxA && reward <= ObstacleRewardTypes::TreatBoxC;
}

// An obstacle, which workers can wear down. It may cover a gate, a building or a magic obstacle.
struct ObstacleGridObject : GridObject {
    int LevelIndex = 0;  // how tough the obstacle is, counted from 0
    ObstacleVariationTypes ObstacleVariation{};
    ObstacleRewardTypes ObstacleRewardType{};  // Random: the next reward of the layout's list
    bool ForceOverrideScalingLevel = false;    // rewards grow with OverrideScalingLevel, not with the player's progress
    int OverrideScalingLevel = 0;
    std::string OverrideDestroyParticle;
    std::string OverrideVisual;  // the look that replaces the one of the theme, if any
    FIELDS(BASE(GridObject), LevelIndex, ObstacleVariation, ObstacleRewardType, ForceOverrideScalingLevel,
           OverrideScalingLevel, OverrideDestroyParticle, OverrideVisual)

    virtual ~ObstacleGridObject() = default;
    virtual ObstacleKinds Kind() const { return ObstacleKinds::Obstacle; }
    virtual bool EndsLevel() const { return false; }
    // Tells whether a gate or a building lies below the obstacle.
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
    std::string IncomeGeneratorSettingsAddress;  // says which building it is
    IncomeGeneratorVariationTypes IncomeGeneratorVariation{};
    Asset<struct ChestRewardOverrideSettings> ActivationChestOverrideSettingsName;
    CardRarityTypes RequiredCardRarity{};  // the rarity of the card that lets the building work by itself
    int RequiredCardLevel = 0;
    std::string UnlockOnActivationCardID;  // the card that is given besides the chest, if any
    FIELDS(BASE(ObstacleGridObject), IncomeGeneratorSettingsAddress, IncomeGeneratorVariation,
           ActivationChestOverrideSettingsName, RequiredCardRarity, RequiredCardLevel, UnlockOnActivationCardID)

    ObstacleKinds Kind() const override { return ObstacleKinds::IncomeGenerator; }
};

struct MetaObstacleGridObject : ObstacleGridObject {
    int MetaObstacleIndex = 0;  // the index of the Wumble that the obstacle asks for
    FIELDS(BASE(ObstacleGridObject), MetaObstacleIndex)

    ObstacleKinds Kind() const override { return ObstacleKinds::MetaObstacle; }
};
