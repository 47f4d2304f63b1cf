#include "debug/autoplayer/nodes/LevelNodes.h"

#include <algorithm>

#include "engine/data/content.h"
#include "level/boxes/BoxFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"

// A gate stays ready once it is open. An open last gate is that of a level whose celebration was cut short.
bool AutoPlayerNode_ActivateGate::CanExecuteNode() {
    const auto found = std::ranges::find_if(_gates->Gates(), [this](const auto& gate) {
        return gate->ReadyToOpen() && (!gate->Opened() || gate->IsFinalGate()) &&
               _gateController->CanOpenGate(gate->IdPos());
    });
    _gate = found == _gates->Gates().end() ? nullptr : found->get();
    return _gate;
}

namespace {
class AutoPlayerNode_OpenBox : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const auto found =
            std::ranges::find_if(_boxes->Boxes(), [this](const auto& box) { return _hands->CanOpen(box); });
        if (found == _boxes->Boxes().end()) return false;
        _boxId = found->Id();
        return true;
    }
    void Act() override {
        if (const BoxInstance* box = _boxes->TryGetBoxById(_boxId)) _hands->OpenBox(*box);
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
    void Act() override { _hands->PickUp(*_things->Instances().front()->Model); }

private:
    Inject<Factory> _things;
};
class AutoPlayerNode_CollectGroundLoot : public PickUpNode<LevelCurrencyFactory> {};
class AutoPlayerNode_OpenChest : public PickUpNode<LevelChestFactory> {};
class AutoPlayerNode_OpenTreatBox : public PickUpNode<LevelTreatBoxFactory> {};

// At the toughest thing that is being dug at.
class AutoPlayerNode_ThrowBomb : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        _target = {};
        if (_bombs->TotalActiveBombs() == 0 || Game::current().time() < _nextThrow) return false;
        for (const ObstacleInstance* each : _obstacles->RemainingObstaclesByList()) {
            if (each->IsBeingAttacked() && _bombs->CanTargetObstacle((*_bombs)[0].Pos(), *each) &&
                (!_target || each->HealthLeft() > _target->HealthLeft()))
                _target = each;
        }
        return bool(_target);
    }
    void Act() override {
        _nextThrow = Game::current().time() + 30;  // one that misses is not worth all its time
        _hands->Throw((*_bombs)[0], *_target);
    }

private:
    Inject<DareDirisFactory> _bombs;
    Inject<ObstacleFactory> _obstacles;
    Ref<const ObstacleInstance> _target;
    double _nextThrow = 0;
};
}  // namespace

CONTENT(AutoPlayerNode_ActivateGate)
CONTENT(AutoPlayerNode_OpenBox)
CONTENT(AutoPlayerNode_CollectGroundLoot)
CONTENT(AutoPlayerNode_OpenChest)
CONTENT(AutoPlayerNode_OpenTreatBox)
CONTENT(AutoPlayerNode_ThrowBomb)
