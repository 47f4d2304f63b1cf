#include <algorithm>

#include "core/save/PlayerCurrencies.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/cards/CardInstance.h"

namespace {
// Base class of nodes that act on one building. Of the buildings that Wants() accepts, it picks the one with the
// highest Rank().
class AutoPlayerBuildingNode : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        _building = {};
        for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
            IncomeGeneratorInstance& each = (*_buildings)[i];
            if (Wants(each) && (!_building || Rank(each) > Rank(*_building))) _building = &each;
        }
        return bool(_building);
    }

protected:
    virtual bool Wants(const IncomeGeneratorInstance& building) const = 0;
    virtual double Rank(const IncomeGeneratorInstance&) const { return 0; }

    Inject<IncomeGeneratorFactory> _buildings;
    Ref<IncomeGeneratorInstance> _building;
};

class AutoPlayerNode_ActivateBuilding : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override {
        return building.ReadyForActivation() && !building.IsGeneratingIncome();
    }
    void Act() override { _actions->Activate(*_building); }
};

class AutoPlayerNode_AutomateBuilding : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override {
        if (!building.IsGeneratingIncome() || building.GeneratorState() == IncomeGeneratorStates::Automated)
            return false;
        const CardInstance* card = building.Cards.GetAutomationCard();
        return card && card->CardLevel() >= building.LevelData().RequiredCardLevel;
    }
    void Act() override { _actions->Automate(*_building); }
};

class AutoPlayerNode_CollectBuildingResource : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override { return building.ManuelGenerated(); }
    void Act() override { _actions->Collect(*_building); }
    double SecondsToRest() const override { return 0.1; }
};

// Upgrades the building with the highest base income, or another one if its next milestone is cheap, because milestones
// pay elixir. While there is room for another worker, an upgrade may cost no more than hiring one. Otherwise, it may
// cost all the gold.
class AutoPlayerNode_UpgradeBuilding : public AutoPlayerBuildingNode {
public:
    bool CanExecuteNode() override {
        _budget = _playerCurrencies->GetCurrency(CurrencyTypes::Gold);
        if (_grid->TryGetAvailableSpawnLocation()) _budget = std::min(_budget, _workers->GetNextWorkerCost());
        _best = 0;
        for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
            if ((*_buildings)[i].IsGeneratingIncome()) _best = std::max(_best, Rank((*_buildings)[i]));
        }
        return AutoPlayerBuildingNode::CanExecuteNode();
    }
    void Act() override { _actions->Upgrade(*_building); }

private:
    bool Wants(const IncomeGeneratorInstance& building) const override {
        if (!building.IsGeneratingIncome()) return false;
        return Rank(building) == _best ? building.Upgrader.GetCostForUpgrades(1) <= _budget
                                       : building.Upgrader.GetCostForMilestoneUpgrade() <= _budget / 4;
    }
    double Rank(const IncomeGeneratorInstance& building) const override { return building.GetInitialIncomePerSecond(); }

    Inject<LevelGridState> _grid;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<WorkerFactory> _workers;
    double _budget = 0, _best = 0;
};
}  // namespace

CONTENT(AutoPlayerNode_ActivateBuilding)
CONTENT(AutoPlayerNode_AutomateBuilding)
CONTENT(AutoPlayerNode_CollectBuildingResource)
CONTENT(AutoPlayerNode_UpgradeBuilding)
