#pragma once
#include "engine/base/scope.h"
#include "engine/math/math.h"

class IncomeGeneratorInstance;
class PlayerCurrencies;
class PlayerLevels;

// The levels of a building, which the player buys with gold. Each milestone among them pays elixir.
class IncomeUpgrades : public Living {
public:
    explicit IncomeUpgrades(IncomeGeneratorInstance& building) : _building(building) {}
    ~IncomeUpgrades() override { end(); }

    double GetCostForUpgrades(int numUpgrades) const;
    double GetCostForMilestoneUpgrade() const;                  // to the end of the milestone
    void TryPurchaseUpgrade(int numUpgrades, Vec3 upgradePos);  // ask first whether the player can afford them
    void OnPurchaseUpgradeFailed();
    void AutoUpgrade(bool milestoneOnly);  // as many levels as the gold allows; or only whole milestones

private:
    int LevelsToMilestone() const;
    void Upgrade(int numUpgrades, Vec3 upgradePos);

    IncomeGeneratorInstance& _building;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
};
