#pragma once
#include "core/types/GridObject.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// What stands on the grid of a level, as its layout lists it. A barrier is a plain GridObject.

ENUM(ObstacleKinds, Obstacle, Gate, IncomeGenerator, MetaObstacle)

constexpr bool IsTreatBox(ObstacleRewardTypes reward) {
    return reward >= ObstacleRewardTypes::TreatBoxA && reward <= ObstacleRewardTypes::TreatBoxC;
}

// Something that workers can wear down. Gates, generators and magic obstacles lie below one too.
struct ObstacleGridObject : GridObject {
    int LevelIndex = 0;  // how tough it is, counted from 0
    ObstacleVariationTypes ObstacleVariation{};
    ObstacleRewardTypes ObstacleRewardType{};  // Random: the next one of the layout's list
    bool ForceOverrideScalingLevel = false;    // rewards grow with OverrideScalingLevel, not with the player's progress
    int OverrideScalingLevel = 0;
    std::string OverrideDestroyParticle;
    std::string OverrideVisual;  // in place of the look that the theme would pick
    FIELDS(BASE(GridObject), LevelIndex, ObstacleVariation, ObstacleRewardType, ForceOverrideScalingLevel,
           OverrideScalingLevel, OverrideDestroyParticle, OverrideVisual)

    virtual ~ObstacleGridObject() = default;
    virtual ObstacleKinds Kind() const { return ObstacleKinds::Obstacle; }
    virtual bool EndsLevel() const { return false; }
    // A gate or a building lies below it, so it is no ordinary sweet.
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
    std::string IncomeGeneratorSettingsAddress;  // which building it is
    IncomeGeneratorVariationTypes IncomeGeneratorVariation{};
    Asset<struct ChestRewardOverrideSettings> ActivationChestOverrideSettingsName;
    CardRarityTypes RequiredCardRarity{};  // of the card that lets it work by itself
    int RequiredCardLevel = 0;
    std::string UnlockOnActivationCardID;  // given in place of the chest
    FIELDS(BASE(ObstacleGridObject), IncomeGeneratorSettingsAddress, IncomeGeneratorVariation,
           ActivationChestOverrideSettingsName, RequiredCardRarity, RequiredCardLevel, UnlockOnActivationCardID)

    ObstacleKinds Kind() const override { return ObstacleKinds::IncomeGenerator; }
};

struct MetaObstacleGridObject : ObstacleGridObject {
    int MetaObstacleIndex = 0;  // which magic Wumble it holds
    FIELDS(BASE(ObstacleGridObject), MetaObstacleIndex)

    ObstacleKinds Kind() const override { return ObstacleKinds::MetaObstacle; }
};
