#include <algorithm>

#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerLevels.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"

// The levels of a generator, which the player buys.

double IncomeGeneratorInstance::GetCostForUpgrades(int numUpgrades) const {
    double cost = 0;
    for (int i = 0; i < numUpgrades; ++i) cost += Settings.GetUpgradeCostAtLevel(LevelIndex() + i);
    return cost;
}

int IncomeGeneratorInstance::LevelsToMilestone() const {
    const MilestonePlace place = Settings.GetMilestoneIndexForLevel(LevelIndex());
    return Settings.GetRateForMilestoneIndex(place.index) - place.levelsThisMilestone;
}

double IncomeGeneratorInstance::GetCostForMilestoneUpgrade() const { return GetCostForUpgrades(LevelsToMilestone()); }

void IncomeGeneratorInstance::OnPurchaseUpgradeFailed() { publish(IncomeGeneratorUpgradeFailedEvent{this}); }

void IncomeGeneratorInstance::TryPurchaseUpgrade(int numUpgrades, Vec3 upgradePos) {
    Data("TryPurchaseUpgrade");
    // The save follows the purchase, so the new level has to be there by then.
    struct Purchase {
        IncomeGeneratorInstance* generator;
        int levels;
        Vec3 from;
    } const purchase{this, numUpgrades, upgradePos};
    _playerCurrencies->Purchase(CurrencyTypes::Gold, GetCostForUpgrades(numUpgrades),
                                callback([purchase] { purchase.generator->Upgrade(purchase.levels, purchase.from); }));
}

void IncomeGeneratorInstance::Upgrade(int numUpgrades, Vec3 upgradePos) {
    const double cost = GetCostForUpgrades(numUpgrades);
    const bool reached = numUpgrades >= LevelsToMilestone();
    const int before = LevelIndex(), after = before + numUpgrades;
    _stateData->LevelIndex = after;
    publish(IncomeGeneratorUpgradedEvent{this, cost, before, after, reached});
    if (reached) {
        const int milestone = Settings.GetMilestoneIndexForLevel(after).index;
        const int stage = _playerLevels->CurrentLevelIndex() + 1;
        publish(GrantCurrencyEvent{
            .Type = CurrencyTypes::Elixir,
            .Amount = double(Settings.MilestoneReward.GetMilestoneRewardAmount(float(milestone), float(stage))),
            .ShowFlyout = true,
            .Pos = upgradePos,
            .ScreenSpace = true,
            .CollectionMethod = CollectionMethodTypes::FromBuilding_Milestone});
    }
    const std::string kind = enumName(Settings.ResourceType);
    publish(UpgradedItemAnalyticEvent{
        .ObjectID = IsStarterBuilding ? "wagon"
                                      : format("factory-{}-{{{},{}}}", _levelData.IncomeGeneratorSettingsAddress,
                                               _levelData.IdPos.x, _levelData.IdPos.z),
        .ObjectType = "factory",
        .ObjectName = IsStarterBuilding ? "wagon" : kind + " Factory",
        .ObjectRarity = enumName(_levelData.RequiredCardRarity),
        .UpgCost = {{"gold", cost}},
        .UpgStartLv = before + 1,
        .UpgEndLv = after + 1});
}

void IncomeGeneratorInstance::AutoUpgrade(bool milestoneOnly) {
    while (_stateData && LevelIndex() >= 0) {
        const int toMilestone = LevelsToMilestone();
        const bool free = _playerCurrencies->IsFreePurchaseModeActive();
        const int count =
            Settings
                .GetNumPossibleUpgradesForBudget(LevelIndex(), free,
                                                 _playerCurrencies->GetCurrency(CurrencyTypes::Gold), 0, toMilestone)
                .count;
        if (milestoneOnly ? count != toMilestone : count == 0) return;
        TryPurchaseUpgrade(count, {});
        if (free) return;  // no amount of gold would end it
    }
}
