#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class GateFactory;
class GateInstance;
class IGridStateInfoProvider;
class IIncomeGeneratorUnlockInfoProvider;
class ILTEFlagTotals;
class ObstacleFactory;
class PlayerCurrencies;
struct GateData;
struct LevelCurrencyData;
struct ObstacleCompleteEvent;

// The next thing that a gate waits for.
struct GateNeed {
    enum Kind { Nothing, ToBeDugOut, Buildings, Flags, NextLevel } What = Nothing;
    int FlagsFound = 0, FlagsNeeded = 0;
};

// Decides when a gate opens, and opens the saved gates again. Gates are found by their row; the column does not matter.
class GateController : public LivingObject {
public:
    GateController();

    // Returns the next thing that the gate waits for. In an event, the final gate also needs all flags of this level
    // and of the levels before it, as far as they can still be found. Flags that lie on the ground count as found. In
    // the last level, the final gate waits for a next level.
    GateNeed WhatIsMissing(GridVector pos) const;
    bool CanOpenGate(GridVector pos) const { return WhatIsMissing(pos).What == GateNeed::Nothing; }
    GateInstance* TryGetGate(GridVector pos) const;
    // Opens the gate if all buildings before it are activated. Without a transition, they do not matter.
    void TryOpenGate(GridVector pos, bool playTransition);

private:
    GateNeed MissingFlags() const;
    void OnObstacleComplete(const ObstacleCompleteEvent& broken);
    void OpenSavedGates();
    void OpenReadyGates();

    Inject<GateFactory> _gates;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<IIncomeGeneratorUnlockInfoProvider> _unlockInfoProvider;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ILTEFlagTotals> _flagTotals;
    Inject<PlayerCurrencies> _currencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ObstacleFactory> _obstacles;
    Saved<GateData> _stateData;
    Saved<LevelCurrencyData> _onTheGround;
};
