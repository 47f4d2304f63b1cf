#pragma once
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"

class IPlayerDataService;
class ITimeService;

// A section runs inside an event only if it has this condition.
class FTUECondition_AllowInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return true; }

protected:
    std::string Failure() override { return "Failed: N/A"; }
};

// A section with this condition never runs in the main campaign.
class FTUECondition_OnlyInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return _activeCampaign->IsEvent(); }

protected:
    std::string Failure() override { return "Failed: N/A"; }

    InjectFromLevel<ActiveCampaign> _activeCampaign;
};

using EventCondition = CheckedOn<CheckFTUEEvent, CurrencyUpdatedEvent>;

// Met while the player is in the event `_lteId`. For a player who is new to events, met only until their first lesson
// in that event is completed. If `_lteId` is empty, met in any event, but only for a player who is new to events.
class FTUECondition_HasEnteredLTE : public EventCondition {
public:
    explicit FTUECondition_HasEnteredLTE(std::string lteId = "") : _lteId(std::move(lteId)) {}
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override { return "Failed: Player is not in the correct LTE. Expected LTE ID: " + _lteId; }

    std::string _lteId;

private:
    InjectFromLevel<ITimeService> _timeService;
    InjectFromLevel<IPlayerDataService> _playerDataService;
    InjectFromLevel<ActiveCampaign> _activeCampaign;
};
