#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/time/ITimeService.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "level/api/LevelLayoutSet.h"
#include "level/boxes/BoxFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruObstacleFactory.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"

namespace {
// Opens the first gate whose conditions are met; see GateController::WhatIsMissing.
class AutoPlayerNode_ActivateGate : public AutoPlayerNode {
public:
    // Gates that are already open also pass CanOpenGate, so they are skipped. The exception is the final gate: if it is
    // open, the end-of-level celebration was interrupted and has to be played again.
    bool CanExecuteNode() override {
        const auto found = std::ranges::find_if(_gates->Gates(), [this](const auto& gate) {
            return (gate->IsFinalGate() || !gate->Opened()) && _gateController->CanOpenGate(gate->IdPos()) &&
                   _actions->CanOpen(*gate);
        });
        _gate = found == _gates->Gates().end() ? nullptr : found->get();
        return _gate;
    }
    void Act() override { _actions->OpenGate(*_gate); }

private:
    const GateInstance* _gate = nullptr;  // never dangles: gates live as long as the level
    Inject<GateController> _gateController;
    Inject<GateFactory> _gates;
};

class AutoPlayerNode_OpenBox : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const auto found =
            std::ranges::find_if(_boxes->Boxes(), [this](const auto& box) { return _actions->CanOpen(box); });
        if (found == _boxes->Boxes().end()) return false;
        _boxId = found->Id();
        return true;
    }
    void Act() override {
        if (const BoxInstance* box = _boxes->TryGetBoxById(_boxId)) _actions->OpenBox(*box);
    }

private:
    double SecondsToRest() const override { return 0.5; }

    Inject<BoxFactory> _boxes;
    int _boxId = 0;
};

template <class Factory>
class PickUpNode : public AutoPlayerNode {
public:
    bool CanExecuteNode() override { return !_things->Instances().empty(); }
    void Act() override { _actions->PickUp(*_things->Instances().front()->Model); }

private:
    Inject<Factory> _things;
};
class AutoPlayerNode_CollectGroundLoot : public PickUpNode<LevelCurrencyFactory> {};
class AutoPlayerNode_OpenChest : public PickUpNode<LevelChestFactory> {};
class AutoPlayerNode_OpenTreatBox : public PickUpNode<LevelTreatBoxFactory> {};

// Throws a bomb at the obstacle with the most health left, among those that workers are digging at.
class AutoPlayerNode_ThrowBomb : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        _target = {};
        if (_bombs->TotalActiveBombs() == 0 || _timeService->Now() < _nextThrow) return false;
        for (const ObstacleInstance* each : _obstacles->RemainingObstaclesByList()) {
            if (each->IsBeingAttacked() && _bombs->CanTargetObstacle((*_bombs)[0].Pos(), *each) &&
                (!_target || each->HealthLeft() > _target->HealthLeft()))
                _target = each;
        }
        return bool(_target);
    }
    void Act() override {
        // Cooldown, so that the bot does other things first if the throw misses.
        _nextThrow = _timeService->Now() + TimeSpan::FromSeconds(30);
        _actions->Throw((*_bombs)[0], *_target);
    }
    double SecondsOfFinger() const override { return Drag; }

private:
    Inject<DareDirisFactory> _bombs;
    Inject<ObstacleFactory> _obstacles;
    Ref<const ObstacleInstance> _target;
    Inject<ITimeService> _timeService;
    DateTime _nextThrow;
};

// Picks a blossom that the workers can reach. Expired blossoms pay nothing, but are picked too, because they block
// digging.
class AutoPlayerNode_PickBlossom : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const auto& shown = _blossoms->SugarObstacles();
        const auto found = std::ranges::find_if(
            shown, [this](const auto& each) { return _grid->IsGridPositionAccessible(each.first); });
        if (found == shown.end()) return false;
        _blossom = found->first;
        return true;
    }
    void Act() override { _actions->PickBlossom(_blossom); }

private:
    Inject<DerizurodoruObstacleFactory> _blossoms;
    Inject<LevelGridState> _grid;
    GridVector _blossom;
};
}  // namespace

CONTENT(AutoPlayerNode_ActivateGate)
CONTENT(AutoPlayerNode_OpenBox)
CONTENT(AutoPlayerNode_CollectGroundLoot)
CONTENT(AutoPlayerNode_OpenChest)
CONTENT(AutoPlayerNode_OpenTreatBox)
CONTENT(AutoPlayerNode_ThrowBomb)
CONTENT(AutoPlayerNode_PickBlossom)
