#pragma once
#include "engine/base/scope.h"
#include "engine/math/math.h"

class CampaignProgress;
class IncomeGeneratorInstance;
class PlayerCurrencies;

// Sells upgrades of a building for gold, and grants elixir when a milestone is reached.
class IncomeGeneratorUpgrader : public LivingObject {
public:
    explicit IncomeGeneratorUpgrader(IncomeGeneratorInstance& building) : _building(building) {}
    ~IncomeGeneratorUpgrader() override { end(); }

    double GetCostForUpgrades(int numUpgrades) const;
    double GetCostForMilestoneUpgrade() const;  // Returns the total cost of all levels up to the next milestone.
    void TryPurchaseUpgrade(int numUpgrades, Vec3 upgradePos);  // Call this only if the player can afford it.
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
