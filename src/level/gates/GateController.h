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

// What a gate still requires before it can be opened.
struct GateNeed {
    enum Kind { Nothing, ToBeDugOut, Buildings, Flags, NextLevel } What = Nothing;
    int FlagsFound = 0, FlagsNeeded = 0;
};

// Decides whether a gate can be opened, and reopens the saved gates. Gates are looked up by their row; the column is
// ignored.
class GateController : public LivingObject {
public:
    GateController();

    // Returns the gate's next unmet requirement. In an event, the final gate also requires the flags of this level and
    // the previous ones, as long as there are flags left to dig out. Flags on the ground count as found. In the last
    // level, the final gate stays closed, because there is no next level.
    GateNeed WhatIsMissing(GridVector pos) const;
    bool CanOpenGate(GridVector pos) const { return WhatIsMissing(pos).What == GateNeed::Nothing; }
    GateInstance* TryGetGate(GridVector pos) const;
    // Opens the gate if all buildings before it are activated. Without a transition, the buildings are not checked.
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
