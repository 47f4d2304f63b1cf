#include "level/buildings/IncomeGeneratorUpgrader.h"

#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"

double IncomeGeneratorUpgrader::GetCostForUpgrades(int numUpgrades) const {
    double cost = 0;
    for (int i = 0; i < numUpgrades; ++i) cost += _building.Settings.GetUpgradeCostAtLevel(_building.LevelIndex() + i);
    return cost;
}

int IncomeGeneratorUpgrader::LevelsToMilestone() const {
    const MilestonePlace place = _building.Settings.GetMilestoneIndexForLevel(_building.LevelIndex());
    return _building.Settings.GetRateForMilestoneIndex(place.index) - place.levelsThisMilestone;
}

double IncomeGeneratorUpgrader::GetCostForMilestoneUpgrade() const { return GetCostForUpgrades(LevelsToMilestone()); }

void IncomeGeneratorUpgrader::OnPurchaseUpgradeFailed() { publish(IncomeGeneratorUpgradeFailedEvent{&_building}); }

// Purchase() and listeners to the level-up may request a save. SaveTransaction defers the save until the levels and any
// elixir have been granted.
void IncomeGeneratorUpgrader::TryPurchaseUpgrade(int numUpgrades, Vec3 upgradePos) {
    const SaveTransaction save("UpgradeBuilding");
    _playerCurrencies->Purchase(CurrencyTypes::Gold, GetCostForUpgrades(numUpgrades));
    Upgrade(numUpgrades, upgradePos);
}

void IncomeGeneratorUpgrader::Upgrade(int numUpgrades, Vec3 upgradePos) {
    const IncomeGeneratorSettings& settings = _building.Settings;
    const double cost = GetCostForUpgrades(numUpgrades);
    const bool reached = numUpgrades >= LevelsToMilestone();
    const int before = _building.LevelIndex(), after = before + numUpgrades;
    _building.GetStateData()->LevelIndex = after;
    publish(IncomeGeneratorUpgradedEvent{&_building, cost, before, after, reached});
    if (reached) {
        const int milestone = settings.GetMilestoneIndexForLevel(after).index;
        const int stage = _campaignProgress->CurrentLevelIndex() + 1;
        publish(GrantCurrencyEvent{
            .Type = CurrencyTypes::Elixir,
            .Amount = double(settings.MilestoneReward.GetMilestoneRewardAmount(float(milestone), float(stage))),
            .ShowFlyout = true,
            .Pos = upgradePos,
            .ScreenSpace = true,
            .CollectionMethod = CollectionMethodTypes::FromBuilding_Milestone});
    }
    const std::string kind = enumName(settings.ResourceType);
    const IncomeGeneratorGridObject& place = _building.LevelData();
    const bool isWagon = _building.IsStarterBuilding;
    publish(UpgradedItemAnalyticEvent{
        .ObjectID = isWagon ? "wagon"
                            : format("factory-{}-{{{},{}}}", place.IncomeGeneratorSettingsAddress, place.IdPos.x,
                                     place.IdPos.z),
        .ObjectType = "factory",
        .ObjectName = isWagon ? "wagon" : kind + " Factory",
        .ObjectRarity = enumName(place.RequiredCardRarity),
        .UpgCost = {{"gold", cost}},
        .UpgStartLv = before + 1,
        .UpgEndLv = after + 1});
}

void IncomeGeneratorUpgrader::AutoUpgrade(bool milestoneOnly) {
    while (_building.GetStateData() && _building.LevelIndex() >= 0) {
        const int toMilestone = LevelsToMilestone();
        const bool isFree = _playerCurrencies->IsFreePurchaseModeActive();
        const double gold = _playerCurrencies->GetCurrency(CurrencyTypes::Gold);
        const int count =
            _building.Settings.GetNumPossibleUpgradesForBudget(_building.LevelIndex(), isFree, gold, 0, toMilestone)
                .count;
        if (milestoneOnly ? count != toMilestone : count == 0) return;
        TryPurchaseUpgrade(count, {});
        if (isFree) return;  // with free upgrades, this loop would never end
    }
}
