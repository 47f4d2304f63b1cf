#include "debug/autoplayer/nodes/BuildingNodes.h"

#include "core/save/PlayerCurrencies.h"
#include "engine/data/content.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "rewards/cards/CardInstance.h"

bool AutoPlayerBuildingNode::CanExecuteNode() {
    _building = {};
    for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
        IncomeGeneratorInstance& each = (*_buildings)[i];
        if (Wants(each) && (!_building || Rank(each) > Rank(*_building))) _building = &each;
    }
    return bool(_building);
}

namespace {
class AutoPlayerNode_ActivateBuilding : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override {
        return building.ReadyForActivation() && !building.IsGeneratingIncome();
    }
    void Act() override { _hands->Activate(*_building); }
};

class AutoPlayerNode_AutomateBuilding : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override {
        if (!building.IsGeneratingIncome() || building.GeneratorState() == IncomeGeneratorStates::Automated)
            return false;
        const CardInstance* card = building.Cards.GetAutomationCard();
        return card && card->CardLevel() >= building.LevelData().RequiredCardLevel;
    }
    void Act() override { _hands->Automate(*_building); }
};

class AutoPlayerNode_CollectBuildingResource : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override { return building.ManuelGenerated(); }
    void Act() override { _hands->Collect(*_building); }
    double SecondsToRest() const override { return 0.1; }
};

// The farthest one whose next level the gold pays for.
class AutoPlayerNode_UpgradeBuilding : public AutoPlayerBuildingNode {
    bool Wants(const IncomeGeneratorInstance& building) const override {
        return building.IsGeneratingIncome() &&
               _playerCurrencies->CanAfford(CurrencyTypes::Gold, building.Upgrades.GetCostForUpgrades(1));
    }
    double Rank(const IncomeGeneratorInstance& building) const override { return building.IdPos().z; }
    void Act() override { _hands->Upgrade(*_building); }

    Inject<PlayerCurrencies> _playerCurrencies;
};
}  // namespace

CONTENT(AutoPlayerNode_ActivateBuilding)
CONTENT(AutoPlayerNode_AutomateBuilding)
CONTENT(AutoPlayerNode_CollectBuildingResource)
CONTENT(AutoPlayerNode_UpgradeBuilding)
