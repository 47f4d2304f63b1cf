#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class GateFactory;
class GateInstance;
class IGridStateInfoProvider;
class IIncomeGeneratorUnlockInfoProvider;
struct GateData;
struct ObstacleCompleteEvent;

// Decides when a gate opens, and opens those of the save again. A gate is found by its row alone.
class GateController : public Living {
public:
    GateController();

    bool CanOpenGate(GridVector pos) const;  // all buildings up to its row are activated
    GateInstance* TryGetGate(GridVector pos) const;
    void TryOpenGate(GridVector pos, bool playTransition);

private:
    void OnObstacleComplete(const ObstacleCompleteEvent& broken);
    void OpenSavedGates();
    void OpenReadyGates();

    Inject<GateFactory> _gates;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<IIncomeGeneratorUnlockInfoProvider> _unlockInfoProvider;
    Saved<GateData> _stateData;
};
