#include "level/buildings/IncomeGeneratorSettings.h"

#include <algorithm>
#include <cmath>

#include "core/util/Numbers.h"
#include "engine/base/log.h"

CONTENT(IncomeGeneratorSettings, SecondsPerIncomeCycle, StartingIncomePerCycle, StartingCost, UpgradeCostCoefficient,
        mileStoneRateInitial, mileStoneRateLooping, milestoneMultipliersInitial, milestoneMultipliersLooping,
        MilestoneReward, BuildingName, ResourceType, CardDirectIncomeMultipliers)
CONTENT(AllIncomeGeneratorSettings, MinSecondsPerIncomeCycle, CritChance, allGeneratorSettings,
        startingGeneratorSettings)

int IncomeGeneratorMilestoneReward::GetMilestoneRewardAmount(float milestoneLevel, float stageLevel) const {
    const float m = milestoneLevel - 1;
    const double sum = double(m * m * MilestoneCoefficient2) + (MilestoneBase + m * MilestoneLinearIncrease) +
                       StageLinearIncrease * stageLevel;
    const float value = float(std::pow(double(1 + StageLinearMult), double(stageLevel)) * sum);
    return std::isinf(value) ? MinReward : std::max(Truncate<int>(std::floor(value)), MinReward);
}

// Replaces invalid values, which would otherwise cause endless loops or a division by zero.
void IncomeGeneratorSettings::Loaded(const Json& json, FieldReader& reader) {
    const auto needRates = [&](std::vector<int>& rates, const char* name) {
        if (!rates.empty() && std::ranges::all_of(rates, [](int rate) { return rate > 0; })) return;
        reader.error(json[name], format("{} needs numbers above 0", name));
        rates = {20};
    };
    const auto needMultipliers = [&](std::vector<double>& multipliers, const char* name) {
        if (!multipliers.empty()) return;
        reader.error(json[name], format("{} needs a number", name));
        multipliers = {1};
    };
    if (!(StartingCost > 0 && UpgradeCostCoefficient >= 1)) {
        reader.error(json, "StartingCost has to be above 0, and UpgradeCostCoefficient at least 1");
        StartingCost = 128;
        UpgradeCostCoefficient = 1.3;
    }
    needRates(mileStoneRateInitial, "mileStoneRateInitial");
    needRates(mileStoneRateLooping, "mileStoneRateLooping");
    needMultipliers(milestoneMultipliersInitial, "milestoneMultipliersInitial");
    needMultipliers(milestoneMultipliersLooping, "milestoneMultipliersLooping");
}

template <class Number>
static Number looped(const std::vector<Number>& initial, const std::vector<Number>& looping, int index) {
    return size_t(index) < initial.size() ? initial[index] : looping[(index - initial.size()) % looping.size()];
}

// A new building is already at level 1, so the first milestone takes one upgrade fewer.
int IncomeGeneratorSettings::GetRateForMilestoneIndex(int milestoneIndex) const {
    const int rate = looped(mileStoneRateInitial, mileStoneRateLooping, milestoneIndex);
    return milestoneIndex == 0 ? rate - 1 : rate;
}

double IncomeGeneratorSettings::GetMultiplierForMilestoneIndex(int milestoneIndex) const {
    return looped(milestoneMultipliersInitial, milestoneMultipliersLooping, milestoneIndex);
}

MilestonePlace IncomeGeneratorSettings::GetMilestoneIndexForLevel(int levelIndex) const {
    MilestonePlace place{0, levelIndex};
    while (place.levelsThisMilestone >= GetRateForMilestoneIndex(place.index)) {
        place.levelsThisMilestone -= GetRateForMilestoneIndex(place.index);
        ++place.index;
    }
    return place;
}

double IncomeGeneratorSettings::GetIncomePerCycle(int levelIndex) const {
    const MilestonePlace place = GetMilestoneIndexForLevel(levelIndex);
    double income = StartingIncomePerCycle, perLevel = StartingIncomePerCycle;
    for (int i = 0; i < place.index; ++i) {
        const double multiplier = GetMultiplierForMilestoneIndex(i);
        income = (income + perLevel * GetRateForMilestoneIndex(i)) * multiplier;
        perLevel *= multiplier;
    }
    return income + perLevel * place.levelsThisMilestone;
}

double IncomeGeneratorSettings::GetUpgradeCostAtLevel(int levelIndex) const {
    return StartingCost * std::pow(UpgradeCostCoefficient, levelIndex);
}

UpgradeBatch IncomeGeneratorSettings::GetNumPossibleUpgradesForBudget(int startingLevelIndex, bool freePurchase,
                                                                      double funds, int minAllowedUpgrades,
                                                                      int maxAllowedUpgrades) const {
    UpgradeBatch batch;
    while (batch.count < maxAllowedUpgrades) {
        const double price = GetUpgradeCostAtLevel(startingLevelIndex + batch.count);
        if (funds < price && !freePurchase && batch.count >= minAllowedUpgrades) break;
        batch.totalUpgradeCost += price;
        funds -= price;
        ++batch.count;
    }
    return batch;
}

int IncomeGeneratorSettings::GetMilestoneRateForLevel(int levelIndex, int offset) const {
    return GetRateForMilestoneIndex(GetMilestoneIndexForLevel(levelIndex).index + offset);
}

double IncomeGeneratorSettings::GetMilestoneMultiplierForLevel(int levelIndex, int offset) const {
    return GetMultiplierForMilestoneIndex(GetMilestoneIndexForLevel(levelIndex).index + offset);
}

void IncomeGeneratorSettings::TestData() const {
    std::string table;
    for (int milestone = 1; milestone <= 25; ++milestone) {
        for (int stage = 1; stage <= 20; ++stage) {
            const int amount = MilestoneReward.GetMilestoneRewardAmount(float(milestone), float(stage));
            table += format("Stage: {} - Level: {} - Value {} \n", stage, milestone, amount);
        }
    }
    logInfo("{}", table);
}

IncomeGeneratorSettings* AllIncomeGeneratorSettings::TryGetGenerator(std::string_view generatorName) const {
    for (const auto& settings : allGeneratorSettings) {
        if (settings && settings->name() == generatorName) return settings.get();
    }
    return nullptr;
}

IncomeGeneratorSettings* AllIncomeGeneratorSettings::TryGetGeneratorViaResourceType(
    BuildingResourceTypes resourceType) const {
    for (const auto& settings : allGeneratorSettings) {
        if (settings && settings->ResourceType == resourceType) return settings.get();
    }
    return nullptr;
}
