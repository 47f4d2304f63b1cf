#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/data/content.h"

// The elixir that a completed milestone gives. `milestoneLevel` is the milestone reached, counted from 1.
struct IncomeGeneratorMilestoneReward {
    int MinReward = 1;
    float MilestoneBase = 0, MilestoneLinearIncrease = 0, MilestoneCoefficient2 = 0;
    float StageLinearIncrease = 0, StageLinearMult = 0;
    FIELDS(MinReward, MilestoneBase, MilestoneLinearIncrease, MilestoneCoefficient2, StageLinearIncrease,
           StageLinearMult)

    int GetMilestoneRewardAmount(float milestoneLevel, float stageLevel) const;
};

struct MilestonePlace {
    int index = 0;                // the milestone that a level belongs to, from 0
    int levelsThisMilestone = 0;  // levels of this milestone that are already done
};

struct UpgradeBatch {
    int count = 0;
    double totalUpgradeCost = 0;
};

// What a kind of building earns and costs. Each level adds the same amount to the income, until a milestone multiplies
// the income.
struct IncomeGeneratorSettings : AssetObject {
    float SecondsPerIncomeCycle = 1;
    double StartingIncomePerCycle = 4;
    double StartingCost = 128;
    double UpgradeCostCoefficient = 1.3;  // each level costs this many times the price of the level before
    // How many levels each milestone takes, and the factor by which it multiplies the income. The looping milestones
    // follow the initial ones and repeat.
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

    // These functions return the number of levels, or the multiplier, of the milestone to which a level belongs. With
    // an offset, they look at a later milestone.

    int GetMilestoneRateForLevel(int levelIndex, int offset = 0) const;
    double GetMilestoneMultiplierForLevel(int levelIndex, int offset = 0) const;

    double GetIncomePerCycle(int levelIndex) const;
    double GetUpgradeCostAtLevel(int levelIndex) const;  // Returns the cost of the upgrade from that level to the next.
    // Returns how many upgrades the funds allow, but at least the minimum and at most the maximum.
    UpgradeBatch GetNumPossibleUpgradesForBudget(int startingLevelIndex, bool freePurchase, double funds,
                                                 int minAllowedUpgrades, int maxAllowedUpgrades) const;
    void TestData() const;  // Logs the milestone rewards of the first stages, for designers.

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// The buildings of a campaign. A level's layout names them by their files.
struct AllIncomeGeneratorSettings : AssetObject, IDynamicConfig {
    float MinSecondsPerIncomeCycle = 0.3f;
    float CritChance = 0.1f;  // the share of cycles that pay more, once the player has the card for critical payouts
    std::vector<Asset<IncomeGeneratorSettings>> allGeneratorSettings;
    Asset<IncomeGeneratorSettings> startingGeneratorSettings;

    IncomeGeneratorSettings* StartingGenerator() const { return startingGeneratorSettings.get(); }
    IncomeGeneratorSettings* TryGetGenerator(std::string_view generatorName) const;
    IncomeGeneratorSettings* TryGetGeneratorViaResourceType(BuildingResourceTypes resourceType) const;
};
