// Tutorial conditions about the buildings in the level.
#include <algorithm>
#include <map>

#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "tutorial/conditions/FTUECondition.h"
#include "tutorial/targets/LevelChoices.h"

namespace {
using Building = IncomeGeneratorInstance;

// Met when at least one building qualifies.
template <class... Messages>
class AnyBuilding : public CheckedOn<Messages...> {
protected:
    virtual bool Qualifies(const Building& building) const = 0;
    bool HaveConditionsBeenMet() override {
        for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
            if (Qualifies((*_buildings)[i])) return true;
        }
        return false;
    }

private:
    InjectFromLevel<IncomeGeneratorFactory> _buildings;
};

class FTUECondition_CanActivateABuilding
    : public AnyBuilding<IncomeGeneratorActivatableEvent, IncomeGeneratorUnlockedEvent> {
protected:
    bool Qualifies(const Building& building) const override {
        return building.GeneratorState() == IncomeGeneratorStates::Available &&
               (_canTargetStarterBuilding || !building.IsStarterBuilding);
    }
    std::string Failure() override {
        return format("Failed: No available buildings to activate{}",
                      _canTargetStarterBuilding ? ", but starter building is allowed" : "");
    }

    bool _canTargetStarterBuilding = false;
};

// Met when the building `_buildingName` can be automated, or already is.
class FTUECondition_CanAutomateABuilding : public AnyBuilding<CurrencyUpdatedEvent, IncomeGeneratorUnlockedEvent> {
protected:
    bool Qualifies(const Building& building) const override {
        return !building.IsStarterBuilding && building.IsGeneratingIncome() && building.Cards.CanBeAutomated() &&
               building.BuildingDataID() == _buildingName;
    }
    std::string Failure() override { return "Failed: Cannot automate building: " + _buildingName; }

    std::string _buildingName;
};

class FTUECondition_CanAutomateAnyBuilding : public AnyBuilding<CurrencyUpdatedEvent, IncomeGeneratorUnlockedEvent> {
protected:
    bool Qualifies(const Building& building) const override {
        return !building.IsStarterBuilding && building.IsGeneratingIncome() &&
               building.GeneratorState() != IncomeGeneratorStates::Automated && building.Cards.CanBeAutomated() &&
               IsInViewOfCamera(building);
    }
    std::string Failure() override { return "Failed: Cannot automate any building"; }
};

// Met when a building is in view and the player can afford all its upgrades up to the next milestone.
class FTUECondition_CanUpgradeABuilding : public AnyBuilding<CurrencyUpdatedEvent> {
protected:
    bool Qualifies(const Building& building) const override {
        return (_canTargetStarterBuilding || !building.IsStarterBuilding) && building.IsGeneratingIncome() &&
               IsInViewOfCamera(building) &&
               building.Upgrader.GetCostForMilestoneUpgrade() <= _playerCurrencies->GetCurrency(CurrencyTypes::Gold);
    }
    std::string Failure() override {
        return format("Failed: No available buildings to upgrade in view. Can target starter building: {}",
                      _canTargetStarterBuilding ? "True" : "False");
    }

    bool _canTargetStarterBuilding = true;
    InjectFromLevel<PlayerCurrencies> _playerCurrencies;
};

class FTUECondition_IsSpecificBuildingInSpecificState : public CheckedOn<CurrencyUpdatedEvent> {
protected:
    void Initialise() override {
        CheckedOn::Initialise();
        const std::vector<Building*> buildings = BuildingsByRow(*_buildings);
        _building = size_t(_buildingIndex) < buildings.size() ? buildings[size_t(_buildingIndex)] : nullptr;
    }
    bool HaveConditionsBeenMet() override {
        return _building && Accepts(_incomeGeneratorStateToAcceptanceCriteriaDict, *_building);
    }
    std::string Failure() override {
        if (!_building) return "Failed: Building Index is out of range";
        if (!_incomeGeneratorStateToAcceptanceCriteriaDict.contains(_building->GeneratorState()))
            return "Failed: Building State is not in the dictionary";
        return "Failed: Building State is not accepted: " + enumName(_building->GeneratorState());
    }

    int _buildingIndex = 0;  // index in row order; 0 is the starter building
    AcceptedBuildingStates _incomeGeneratorStateToAcceptanceCriteriaDict;

private:
    InjectFromLevel<IncomeGeneratorFactory> _buildings;
    Ref<Building> _building;
};
}  // namespace

CONTENT(FTUECondition_CanActivateABuilding, _canTargetStarterBuilding)
CONTENT(FTUECondition_CanAutomateABuilding, _buildingName)
CONTENT(FTUECondition_CanAutomateAnyBuilding)
CONTENT(FTUECondition_CanUpgradeABuilding, _canTargetStarterBuilding)
CONTENT(FTUECondition_IsSpecificBuildingInSpecificState, _buildingIndex, _incomeGeneratorStateToAcceptanceCriteriaDict)
