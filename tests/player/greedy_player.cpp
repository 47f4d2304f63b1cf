#include "player/greedy_player.h"

#include <algorithm>

#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/input/InputService.h"
#include "rewards/cards/CardInstance.h"
#include "ui/TollmarkPanelIds.h"

GreedyPlayer::GreedyPlayer(Driver& game) : _game(game) { game.frameSeconds = 0.1; }

const WorkerFactory& GreedyPlayer::workers() const { return _game.service<WorkerFactory>(); }
const ObstacleFactory& GreedyPlayer::obstacles() const { return _game.service<ObstacleFactory>(); }
const IncomeGeneratorFactory& GreedyPlayer::buildings() const { return _game.service<IncomeGeneratorFactory>(); }

Deed GreedyPlayer::act() {
    for (int i = 0; i < 10 && !InputService::CanTap(); ++i) _game.frame();  // buttons rest for some frames after a drag
    if (activate()) return Deed::Activate;
    if (automate()) return Deed::Automate;
    if (collect()) return Deed::Collect;  // its button hides what lies behind the building
    if (openGate()) return Deed::OpenGate;
    if (openBox()) return Deed::OpenBox;
    if (pickUp()) return Deed::PickUp;
    if (merge()) return Deed::Merge;
    if (hire()) return Deed::Hire;
    if (sendToWork()) return Deed::Dig;
    if (upgrade()) return Deed::Upgrade;
    _game.frame();
    return Deed::None;
}

void GreedyPlayer::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.time());
}

bool GreedyPlayer::canHire() const { return _game.canTap(TollmarkPanelIds::HUD, "Hire/Button"); }

bool GreedyPlayer::hire() {
    if (!canHire()) return false;
    const int before = workers().CurrentWorkforceData()->TotalWorkersSpawned;
    _game.tap(TollmarkPanelIds::HUD, "Hire/Button");
    expect(workers().CurrentWorkforceData()->TotalWorkersSpawned > before, "Hired");
    return true;
}

// The richest building of which something is true.
template <class Test>
static const IncomeGeneratorInstance* bestOf(const IncomeGeneratorFactory& buildings, Test isWanted) {
    const IncomeGeneratorInstance* best = nullptr;
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& each = buildings[i];
        if (isWanted(each) && (!best || each.GetInitialIncomePerSecond() > best->GetInitialIncomePerSecond()))
            best = &each;
    }
    return best;
}

bool GreedyPlayer::activate() {
    const auto* building =
        bestOf(buildings(), [](const auto& each) { return each.GeneratorState() == IncomeGeneratorStates::Available; });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Marker"));
    _game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    _game.backToLevel();
    expect(building->IsGeneratingIncome(), "Activated");
    return true;
}

bool GreedyPlayer::collect() {
    const auto* building = bestOf(buildings(), [](const auto& each) { return each.ManuelGenerated(); });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Panel"), "Income/Collect");
    expect(!building->ManuelGenerated(), "Collected");
    return true;
}

bool GreedyPlayer::automate() {
    const auto* building = bestOf(buildings(), [](const IncomeGeneratorInstance& each) {
        return each.IsGeneratingIncome() && each.GeneratorState() != IncomeGeneratorStates::Automated &&
               each.GetAutomationCard()->CardLevel() >= each.LevelData().RequiredCardLevel;
    });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Panel"), "Tray/AutomateNow");
    expect(building->GeneratorState() == IncomeGeneratorStates::Automated, "Automated");
    return true;
}

// Only the one that earns most.
bool GreedyPlayer::upgrade() {
    const auto* building = bestOf(buildings(), [](const auto& each) { return each.IsGeneratingIncome(); });
    if (!building || building->GetCostForUpgrades(1) > _game.wallet(CurrencyTypes::Gold)) return false;
    const int before = building->LevelIndex();
    tapView(_game, viewOver(*building, "Panel"), "Tray/Upgrade");
    expect(building->LevelIndex() > before, "Upgraded");
    return true;
}

bool GreedyPlayer::openGate() {
    using namespace TollmarkPanelIds;
    const GateInstance* gate = _game.service<GateFactory>().NextGate();
    if (!gate || !gate->ReadyToOpen() || !_game.service<GateController>().CanOpenGate(gate->IdPos())) return false;
    SceneObject& marker = viewOverGate(_game, gate->IdPos(), "Marker");
    const bool isFinal = gate->IsFinalGate();
    if (isFinal && (!leavesLevels || !marker.child("Ready")->active())) return false;
    tapView(_game, marker);
    _game.tap(isFinal ? POPUP_ENDLEVEL_ACTIVATE : POPUP_CHECKPOINT_ACTIVATE, "Activate");
    if (isFinal) {
        _game.wait(0.5);
        if (_game.shows(POPUP_UNCLAIMEDREWARDS)) _game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
        _game.waitUntil("the end of the level", [this] { return _game.shows(SPLASH_SCREEN); });
    }
    _game.backToLevel();
    _game.wait(1.5);  // the camera and the boxes move on
    return true;
}

bool GreedyPlayer::openBox() {
    const BoxFactory& boxes = _game.service<BoxFactory>();
    const auto landed = std::ranges::find_if(boxes.Boxes(), [](const auto& box) { return !box.Model->IsFlying(); });
    if (landed == boxes.Boxes().end()) return false;
    const Saved<BoxedRewardData> box = landed->StateData;
    _game.tap(box->Pos);
    expect(!std::ranges::count(boxes.Boxes(), box, &BoxInstance::StateData), "Opened a box");
    if (box->RewardType == RewardTypes::Bonus) _game.backToLevel();
    return true;
}

bool GreedyPlayer::pickUp() {
    const auto tapFirst = [this](const auto& factory) {
        if (factory.Instances().empty()) return false;
        const GridVector cell = factory.Instances().front()->Pos();
        _game.tap(cell);
        if (factory.IsPositionOccupied(cell, -1, true)) _game.tap(cell, 1.1f);  // over the hat of a worker in front
        expect(!factory.IsPositionOccupied(cell, -1, true), "Picked up");
        return true;
    };
    if (tapFirst(_game.service<LevelCurrencyFactory>())) return true;
    if (!tapFirst(_game.service<LevelChestFactory>()) && !tapFirst(_game.service<LevelTreatBoxFactory>())) return false;
    _game.wait(0.5);  // its popup comes
    _game.backToLevel();
    return true;
}

// Those who dig go on with it, so an idle one is taken to them.
bool GreedyPlayer::merge() {
    const int before = workers().TotalActiveWorkers();
    for (int i = 0; i < before; ++i) {
        for (int j = 0; j < i; ++j) {
            if (!_game.service<WorkerMergeResolutionHandler>().CanMergeWorkers(workers()[i], workers()[j])) continue;
            const bool isIdle = !workers()[i].TargetPos();
            _game.drag(workers()[isIdle ? i : j].Pos(), workers()[isIdle ? j : i].Pos());
            expect(workers().TotalActiveWorkers() == before - 1, "Merged");
            return true;
        }
    }
    return false;
}

std::vector<WorkPosition> GreedyPlayer::placesToDig() const {
    const auto& grid = _game.service<LevelGridState>();
    auto places = obstacles().GetAllAvailableWorkPositions();
    std::erase_if(places, [&](const WorkPosition& place) {
        return place.WorkPos.z > grid.MaxOccupiedZ() || !grid.CheckSpawnPosition(place.WorkPos) ||
               !obstacles().IsViableTargetAt(place.ObstaclePos);
    });
    return places;
}

// The strongest that has nothing to do gets the easiest place or, if none is free, that of somebody weaker.
bool GreedyPlayer::sendToWork() {
    const WorkerInstanceBase *idle = nullptr, *weakest = nullptr;
    for (int i = 0; i < workers().TotalActiveWorkers(); ++i) {
        const WorkerInstanceBase& worker = workers()[i];
        if (worker.TargetPos()) {
            if (!weakest || worker.LevelIndex() < weakest->LevelIndex()) weakest = &worker;
        } else if (!idle || worker.LevelIndex() > idle->LevelIndex()) {
            idle = &worker;
        }
    }
    if (!idle) return false;
    const auto places = placesToDig();
    const auto easiest = std::ranges::min_element(places, {}, &WorkPosition::HealthLeft);
    GridVector to;
    if (easiest != places.end()) {
        to = easiest->WorkPos;
    } else if (weakest && weakest->LevelIndex() < idle->LevelIndex()) {
        to = weakest->Pos();
    } else {
        return false;
    }
    _game.drag(idle->Pos(), to);
    expect(idle->TargetPos() || idle->Pos() == to, "Sent to dig");  // its obstacle may have broken meanwhile
    return true;
}
