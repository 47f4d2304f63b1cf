// Conditions on what runs for a limited time: events, the pass and the races.
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/SaveData.h"
#include "events/api/ICoOpetitionRaceService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/CampaignMarkers.h"

namespace {
using EventCondition = CheckedOn<CheckFTUEEvent, CurrencyUpdatedEvent>;

// The player is in an event for the first time: in this run of the named one, or ever.
class FTUECondition_HasEnteredLTE : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override {
        const AccountData& account = *_playerDataService->GetSaveData()->PlayerAccountData;
        const ActiveLTEData* event = account.ActiveLTEData.get();
        if (!event || !_playerDataService->IsInLTE()) return false;
        return _lteId.empty() ? account.IsFirstTimeEnteringLTE : !event->HasEnteredLTEBefore && event->LTEID == _lteId;
    }
    std::string Failure() override { return "Failed: Player is not in the correct LTE. Expected LTE ID: " + _lteId; }

    std::string _lteId;
    FromLevel<IPlayerDataService> _playerDataService;
};

class FTUECondition_HasCoopRaceRunning : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override { return _race && _race->EventRunning(); }
    std::string Failure() override { return "Failed: Coop Race is not running"; }

    FromLevel<ICoOpetitionRaceService> _race;
};
}  // namespace

CONTENT(FTUECondition_AllowInLTE)
CONTENT(FTUECondition_OnlyInLTE)
CONTENT(FTUECondition_HasEnteredLTE, _lteId)
CONTENT(FTUECondition_HasCoopRaceRunning)
