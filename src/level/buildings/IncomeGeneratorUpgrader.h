#pragma once
#include "engine/base/scope.h"
#include "engine/math/math.h"

class CampaignProgress;
class IncomeGeneratorInstance;
class PlayerCurrencies;

// Sells the levels of a building for gold. Each milestone that the player reaches pays elixir.
class IncomeGeneratorUpgrader : public LivingObject {
public:
    explicit IncomeGeneratorUpgrader(IncomeGeneratorInstance& building) : _building(building) {}
    ~IncomeGeneratorUpgrader() override { end(); }

    double GetCostForUpgrades(int numUpgrades) const;
    double GetCostForMilestoneUpgrade() const;  // Returns the cost of all levels up to the end of the milestone.
    void TryPurchaseUpgrade(int numUpgrades, Vec3 upgradePos);  // Ask first whether the player can afford the levels.
    void OnPurchaseUpgradeFailed();
    // Buys as many levels as the gold allows. With `milestoneOnly`, buys only whole milestones.
    void AutoUpgrade(bool milestoneOnly);

private:
    int LevelsToMilestone() const;
    void Upgrade(int numUpgrades, Vec3 upgradePos);

    IncomeGeneratorInstance& _building;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
};
