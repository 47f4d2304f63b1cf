#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class GateFactory;
class GateInstance;
class IGridStateInfoProvider;
class IIncomeGeneratorUnlockInfoProvider;
class ILTEFlags;
class PlayerCurrencies;
class PlayerLevels;
struct GateData;
struct LevelCurrencyData;
struct ObstacleCompleteEvent;

// The next thing that a gate waits for.
struct GateNeed {
    enum Kind { Nothing, ToBeDugOut, Buildings, Flags, NextLevel } What = Nothing;
    int FlagsFound = 0, FlagsNeeded = 0;
};

// Decides when a gate opens, and opens those of the save again. A gate is found by its row alone.
class GateController : public Living {
public:
    GateController();

    // Asked before a gate is shown or opened for the player. The final gate of an event's level also needs all flags up
    // to there; those that still lie on the ground count too. The final gate of the last level leads nowhere yet.
    GateNeed WhatIsMissing(GridVector pos) const;
    bool CanOpenGate(GridVector pos) const { return WhatIsMissing(pos).What == GateNeed::Nothing; }
    GateInstance* TryGetGate(GridVector pos) const;
    void TryOpenGate(GridVector pos, bool playTransition);  // once all buildings before it are activated

private:
    GateNeed MissingFlags() const;
    void OnObstacleComplete(const ObstacleCompleteEvent& broken);
    void OpenSavedGates();
    void OpenReadyGates();

    Inject<GateFactory> _gates;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<IIncomeGeneratorUnlockInfoProvider> _unlockInfoProvider;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ILTEFlags> _eventFlags;
    Inject<PlayerCurrencies> _currencies;
    Inject<PlayerLevels> _levels;
    Saved<GateData> _stateData;
    Saved<LevelCurrencyData> _onTheGround;
};
