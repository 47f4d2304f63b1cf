#include <algorithm>
#include <tuple>
#include <utility>

#include "ads/api/IIncomeBoostsService.h"
#include "app/api/GameModeMessages.h"
#include "core/save/CampaignProgress.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/time/ITimeService.h"
#include "core/util/SortStably.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "level/api/ActivatableSettings.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleGridObject.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/rewards/ActivationRewardPayout.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardInstance.h"
#include "ui/settings/UISettings.h"

namespace {
struct DebugFactoryData {
    std::string Label;
    Ref<IncomeGeneratorInstance> Factory;
    Ref<ObstacleInstance> Obstacle;  // the obstacle on the building's cell, even if destroyed; may be null
};

void PrintFactorySettings(const std::string& levelId, const IncomeGeneratorInstance& factory) {
    const IncomeGeneratorSettings& settings = factory.Settings;
    const IncomeGeneratorMilestoneReward& reward = settings.MilestoneReward;
    PrintoutBuilder()
        .line("{} Factory Settings for Id: {} (Name: {})", levelId, factory.BuildingDataID(),
              TextOr(settings.BuildingName))
        .line("Milestone reward ")
        .row("- Min Reward", reward.MinReward)
        .row("- Milestone Base", reward.MilestoneBase)
        .row("- Milestone Linear Increase", reward.MilestoneLinearIncrease)
        .row("- Milestone Coeff2", reward.MilestoneCoefficient2)
        .row("- Stage Linear Increase", reward.StageLinearIncrease)
        .row("- Stage Linear Mult", reward.StageLinearMult)
        .line("Seconds Per Income Cycle {}", settings.SecondsPerIncomeCycle)
        .line("Starting Income Per Cycle {}", settings.StartingIncomePerCycle)
        .line("Starting Cost {}", settings.StartingCost)
        .line("Upgrading Cost Coefficient {}", settings.UpgradeCostCoefficient)
        .line("Milestone Rate Initial {}", Joined(settings.mileStoneRateInitial, ","))
        .line("Milestone Rate Looping {}", Joined(settings.mileStoneRateLooping, ","))
        .line("Milestone Multiplier Initials {}", Joined(settings.milestoneMultipliersInitial, ","))
        .line("Milestone Multiplier Looping {}", Joined(settings.milestoneMultipliersLooping, ","))
        .line("--- END ---")
        .print();
}
}  // namespace

// Debug page that sets the state and upgrade level of buildings.
class FactoryDebugs : public BaseLevelDebugOptions {
public:
    FactoryDebugs();

private:
    void ListFactories();
    Task<> Apply(size_t index);
    void RestoreObstacle(const ObstacleInstance& obstacle);
    Task<> ReloadSoon();
    void Reset(IncomeGeneratorInstance& factory, bool isAvailable) const;
    void SetState(IncomeGeneratorInstance& factory) const;
    void SetLevel(IncomeGeneratorInstance& factory) const;
    void ActivateAllClearedFactories();
    void PrintAutomationRequirements() const;

    IncomeGeneratorStates _factoryState = IncomeGeneratorStates::Automated;
    int _automationLevel = 1;
    std::vector<DebugFactoryData> _data;
    ListCursor<DebugFactoryData> _selected{[this] { return _data; },
                                           [](const auto& each) { return each.Factory->BuildingDataID(); }};
    Task<> _reload;
    Inject<IncomeGeneratorFactory> _factories;
    Inject<ObstacleFactory> _obstacles;
    Inject<ChestFactory> _chestFactory;
    Inject<IIncomeBoostsService> _incomeBoosts;
    Inject<ITimeService> _timeService;
};
DEBUG_PAGE(FactoryDebugs, Level)

FactoryDebugs::FactoryDebugs() {
    on([this](const LevelLoadedEvent&) { ListFactories(); });

    category("Factory Options");
    value("SelectedFactoryId", [this] { return _selected.SelectedName("N/A"); });
    button("NextFactory", [this] { _selected.Step(1); });
    button("PreviousFactory", [this] { _selected.Step(-1); });
    button("PrintSelectedFactorySettings", [this] {
        if (const auto entry = _selected.Selected())
            PrintFactorySettings(_campaignProgress->CurrentMainLevelId(), *entry->Factory);
    });
    button("PrintAllFactoryAutomationRequirements", &FactoryDebugs::PrintAutomationRequirements);
    button("ActivateAllClearedFactories", &FactoryDebugs::ActivateAllClearedFactories);
    field("FactoryState", _factoryState);
    field("AutomationLevel", _automationLevel);
    button("ApplyToAllFactories", [this] {
        for (size_t i = 0; i < _data.size(); ++i) run(Apply(i));
    });
}

void FactoryDebugs::ListFactories() {
    if (!_data.empty()) return;
    for (int i = 0; i < _factories->TotalIncomeGenerators(); ++i) _data.push_back({.Factory = &(*_factories)[i]});
    SortStably(_data, [](const DebugFactoryData& each) {
        const IncomeGeneratorGridObject& place = each.Factory->LevelData();
        return std::tuple(each.Factory->IdPos().z, place.RequiredCardRarity, place.RequiredCardLevel);
    });
    for (size_t i = 0; i < _data.size(); ++i) {
        auto& [label, factory, obstacle] = _data[i];
        const CardInstance* card = factory->Cards.GetAutomationCard();
        label = TextOr(card ? card->CardData().CardDisplayName : LocID(), factory->BuildingDataID());
        obstacle = _obstacles->TryGetAtPositionIncludingDestroyedObstacles(factory->IdPos());
        if (!obstacle && !factory->IsStarterBuilding)
            logWarning("[FactoryDebugs] Unable to find an obstacle that corresponds to {} '{}'",
                       factory->IdPos().ToString(), label);
        _automationLevel = std::max(_automationLevel, factory->LevelIndex());
        button(format("{}. {}", i, label), [this, i] { return Apply(i); });
    }
}

Task<> FactoryDebugs::Apply(size_t index) {
    const DebugFactoryData& entry = _data[index];
    if (entry.Obstacle && _factoryState == IncomeGeneratorStates::Locked) {
        RestoreObstacle(*entry.Obstacle);
    } else if (entry.Obstacle && !entry.Obstacle->IsDestroyed() && entry.Obstacle->HealthLeft() > 0) {
        entry.Obstacle->ForceApplyDamage(entry.Obstacle->HealthLeft());
    }
    co_await frames(5);  // wait for the obstacle to break
    SetState(*entry.Factory);
    SetLevel(*entry.Factory);
}

// Restores the obstacle in the save only. The level is then reloaded from the save.
void FactoryDebugs::RestoreObstacle(const ObstacleInstance& obstacle) {
    ObstacleSetData& saved = *Level().ObstacleSetData;
    std::erase(saved.DestroyedObstacles, obstacle.IdPos());
    saved.AddObstacle(obstacle.MaxHealth, obstacle.IdPos());
    _reload = ReloadSoon();
}

Task<> FactoryDebugs::ReloadSoon() {
    co_await realSeconds(1);
    publish(LoadMiningGameEvent());
}

// Resets the building to how it is in a new level: ready to activate if `isAvailable`, otherwise still locked behind
// its obstacle.
void FactoryDebugs::Reset(IncomeGeneratorInstance& factory, bool isAvailable) const {
    const Saved<IncomeGeneratorData> data = factory.GetStateData();
    *data = {.IdPos = data->IdPos, .LastPayoutTicks = _timeService->NowTicks(), .ReadyToActivate = isAvailable};
    factory.Init(data);
    publish(IncomeGeneratorUnlockedEvent{&factory});
    publish(SaveGameEvent{.Source = "Debug Factory Reset"});
}

void FactoryDebugs::SetState(IncomeGeneratorInstance& factory) const {
    using enum IncomeGeneratorStates;
    if (factory.IsStarterBuilding) return;
    if (_factoryState == Locked) return Reset(factory, false);
    // A building has to go through these states in order.
    if (_factoryState != Automated || !factory.IsGeneratingIncome()) Reset(factory, true);
    if (_factoryState != Available) factory.Unlock(false);
    if (_factoryState == Automated) factory.Automate(true);
}

void FactoryDebugs::SetLevel(IncomeGeneratorInstance& factory) const {
    if (!factory.IsGeneratingIncome()) return;
    const int level = std::clamp(_automationLevel, 1, 1000) - 1;
    const int before = std::exchange(factory.GetStateData()->LevelIndex, level);
    publish(IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = &factory, .oldLevel = before, .newLevel = level});
    publish(SaveGameEvent{.Source = "Debug Factory Set Level"});
}

void FactoryDebugs::ActivateAllClearedFactories() {
    const ActivationRewardPayout rewards{*_chestFactory, Settings<ActivatableSettings>(), *_campaignProgress};
    const bool skipped = std::exchange(*UISettings::DebugSkipAllRewardSequences, true);
    RewardResultsList results;
    for (const DebugFactoryData& entry : _data) {
        if (entry.Factory->GeneratorState() != IncomeGeneratorStates::Available) continue;
        publish(ActivationFromUiEvent{entry.Factory->IdPos(), ActivationObjectTypes::Factory});
        rewards.GrantFor(*entry.Factory, results);
        if (_incomeBoosts->IsBoostActive(IncomeBoostTypes::WatchAd_FactoryIncomeBoost))
            publish(BoosterAllowEffectsEvent{entry.Factory->IdPos()});
    }
    publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(results)});
    UISettings::DebugSkipAllRewardSequences = skipped;
}

void FactoryDebugs::PrintAutomationRequirements() const {
    PrintoutBuilder out;
    out.line("{} Factory Requirements:", _campaignProgress->CurrentMainLevelId());
    for (size_t i = 0; i < _data.size(); ++i) {
        const IncomeGeneratorGridObject& place = _data[i].Factory->LevelData();
        out.line("\tFactory {} {} requires {} level {}", i + 1, _data[i].Label, place.RequiredCardRarity,
                 place.RequiredCardLevel);
    }
    out.print();
}
