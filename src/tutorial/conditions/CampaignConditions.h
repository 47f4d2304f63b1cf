#pragma once
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"

class IPlayerDataService;
class ITimeService;

// Only a section with this in its chain runs inside an event.
class FTUECondition_AllowInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return true; }

protected:
    std::string Failure() override { return "Failed: N/A"; }
};

// A section with this in its chain never runs in the main campaign. The answer is the same throughout a level.
class FTUECondition_OnlyInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return _activeCampaign->IsEvent(); }

protected:
    std::string Failure() override { return "Failed: N/A"; }

    FromLevel<ActiveCampaign> _activeCampaign;
};

using EventCondition = CheckedOn<CheckFTUEEvent, CurrencyUpdatedEvent>;

// The player is in a running event for the first time: the first time in this run of the named event or, without a
// name, the first time in any event.
class FTUECondition_HasEnteredLTE : public EventCondition {
public:
    explicit FTUECondition_HasEnteredLTE(std::string lteId = "") : _lteId(std::move(lteId)) {}
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override { return "Failed: Player is not in the correct LTE. Expected LTE ID: " + _lteId; }

    std::string _lteId;

private:
    FromLevel<ITimeService> _timeService;
    FromLevel<IPlayerDataService> _playerDataService;
    FromLevel<ActiveCampaign> _activeCampaign;
};
