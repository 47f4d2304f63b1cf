#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/data/content.h"

// Calculates the elixir that the player gets for reaching a milestone. `milestoneLevel` is the number of the milestone,
// starting at 1.
struct IncomeGeneratorMilestoneReward {
    int MinReward = 1;
    float MilestoneBase = 0, MilestoneLinearIncrease = 0, MilestoneCoefficient2 = 0;
    float StageLinearIncrease = 0, StageLinearMult = 0;
    FIELDS(MinReward, MilestoneBase, MilestoneLinearIncrease, MilestoneCoefficient2, StageLinearIncrease,
           StageLinearMult)

    int GetMilestoneRewardAmount(float milestoneLevel, float stageLevel) const;
};

struct MilestonePlace {
    int index = 0;                // index of the milestone that the level belongs to
    int levelsThisMilestone = 0;  // levels already completed in this milestone
};

struct UpgradeBatch {
    int count = 0;
    double totalUpgradeCost = 0;
};

// The income and upgrade costs of one kind of building. Within a milestone, each level adds the same amount to the
// income. A completed milestone multiplies both the income and that amount.
struct IncomeGeneratorSettings : AssetObject {
    float SecondsPerIncomeCycle = 1;
    double StartingIncomePerCycle = 4;
    double StartingCost = 128;
    double UpgradeCostCoefficient = 1.3;  // each upgrade costs this many times the previous one
    // Levels per milestone, and the milestone's income multiplier. After the initial milestones, the looping ones
    // repeat.
    std::vector<int> mileStoneRateInitial = std::vector<int>(9, 20);
    std::vector<int> mileStoneRateLooping = std::vector<int>(9, 20);
    std::vector<double> milestoneMultipliersInitial = {4, 4, 404, 4, 4, 404, 4, 4, 40404};
    std::vector<double> milestoneMultipliersLooping = {4, 4, 404, 4, 4, 404, 4, 4, 40404};
    IncomeGeneratorMilestoneReward MilestoneReward;
    LocID BuildingName;
    BuildingResourceTypes ResourceType = BuildingResourceTypes::Gummies;
    std::vector<Asset<struct CardData>> CardDirectIncomeMultipliers;  // cards that multiply the building's income

    int GetRateForMilestoneIndex(int milestoneIndex) const;
    double GetMultiplierForMilestoneIndex(int milestoneIndex) const;
    MilestonePlace GetMilestoneIndexForLevel(int levelIndex) const;

    // These functions describe the milestone that a level belongs to: how many upgrades it takes, and its income
    // multiplier. `offset` selects a later milestone.

    int GetMilestoneRateForLevel(int levelIndex, int offset = 0) const;
    double GetMilestoneMultiplierForLevel(int levelIndex, int offset = 0) const;

    double GetIncomePerCycle(int levelIndex) const;
    double GetUpgradeCostAtLevel(int levelIndex) const;  // Returns the cost of upgrading from this level to the next.
    // Returns how many upgrades the player can afford, clamped to the given minimum and maximum, and their total cost.
    UpgradeBatch GetNumPossibleUpgradesForBudget(int startingLevelIndex, bool freePurchase, double funds,
                                                 int minAllowedUpgrades, int maxAllowedUpgrades) const;
    void TestData() const;  // Logs a table of milestone rewards, for designers.

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// All income buildings of a campaign. Level layouts refer to them by file name.
struct AllIncomeGeneratorSettings : AssetObject, IDynamicConfig {
    float MinSecondsPerIncomeCycle = 0.3f;
    float CritChance = 0.1f;  // chance of a critical payout per cycle, once the player has the card for it
    std::vector<Asset<IncomeGeneratorSettings>> allGeneratorSettings;
    Asset<IncomeGeneratorSettings> startingGeneratorSettings;

    IncomeGeneratorSettings* StartingGenerator() const { return startingGeneratorSettings.get(); }
    IncomeGeneratorSettings* TryGetGenerator(std::string_view generatorName) const;
    IncomeGeneratorSettings* TryGetGeneratorViaResourceType(BuildingResourceTypes resourceType) const;
};
