#include "debug/autoplayer/nodes/LevelNodes.h"

#include <algorithm>

#include "engine/data/content.h"
#include "level/boxes/BoxFactory.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"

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

class AutoPlayerNode_CollectGroundLoot : public AutoPlayerNode {
public:
    bool CanExecuteNode() override { return _loot->TotalLevelCurrenciesCount() > 0; }
    void Act() override { _hands->PickUp(*_loot->Instances().front()); }

private:
    Inject<LevelCurrencyFactory> _loot;
};
}  // namespace

CONTENT(AutoPlayerNode_ActivateGate)
CONTENT(AutoPlayerNode_OpenBox)
CONTENT(AutoPlayerNode_CollectGroundLoot)
