// Tutorial conditions about time-limited features: events, the battle pass and the races.
#include "core/config/ActiveCampaign.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/ITimeService.h"
#include "events/api/ICoOpetitionRaceService.h"
#include "events/api/ILTEService.h"
#include "events/battlepass/BattlePassService.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "level/api/WorkerMessages.h"
#include "level/pet/PetWumbleFactory.h"
#include "tutorial/conditions/CampaignConditions.h"

bool FTUECondition_HasEnteredLTE::HaveConditionsBeenMet() {
    const AccountData& account = *_playerDataService->Section<AccountData>();
    const ActiveLTEData* event = account.ActiveLTEData.get();
    if (!event || !_activeCampaign->IsEvent() || _timeService->Now() >= event->EndDate) return false;
    return _lteId.empty() ? account.IsFirstTimeEnteringLTE : !event->HasEnteredLTEBefore && event->LTEID == _lteId;
}

namespace {
class FTUECondition_HasNeverEnteredLTE : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override {
        return !_playerDataService->Section<AccountData>()->PreviouslyEnteredAnyLTE;
    }
    std::string Failure() override { return "Failed: Player has been in an LTE"; }

    InjectFromLevel<IPlayerDataService> _playerDataService;
};

// Met while there is an event that the player can enter or has entered. A preview of the next event does not count.
class FTUECondition_IsLTEOpen : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        return _events && _events->LTEState() != LTEStates::Preview && _events->LTEState() != LTEStates::NoMoreEvents;
    }
    std::string Failure() override { return "Failed: No LTE is open"; }

    InjectFromLevel<ILTEService> _events;
};

class FTUECondition_HasCoopRaceRunning : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override { return _race && _race->EventRunning(); }
    std::string Failure() override { return "Failed: Coop Race is not running"; }

    InjectFromLevel<ICoOpetitionRaceService> _race;
};

class FTUECondition_IsBattlePassActive : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override {
        return _pass && (_pass->BattlePassState() == BattlePassStates::Active || _pass->GetActiveSchedule());
    }
    std::string Failure() override { return "Failed: Battle Pass is not running"; }

    InjectFromLevel<BattlePassService> _pass;
};

// Met in the main campaign while a golden dare diri, a bomb from the battle pass, is ready to be called.
class FTUECondition_IsGoldenDareDiriActive : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        return _pass && !_activeCampaign->IsEvent() && _pass->BattlePassState() == BattlePassStates::Active &&
               _dareDiris->HasDareDiris() && _dareDiris->DareDiriProgress() >= 1;
    }
    std::string Failure() override { return "Failed: Battle Pass is not running"; }

    InjectFromLevel<BattlePassService> _pass;
    InjectFromLevel<GoldenDareDiriSpawner> _dareDiris;
    InjectFromLevel<ActiveCampaign> _activeCampaign;
};

// Met while the pet's rival guards the next bone in the bone race.
class FTUECondition_PetWumbleAvailable : public EventCondition {
protected:
    bool HaveConditionsBeenMet() override { return _race && _race->HasRival(); }
    std::string Failure() override { return "Failed: Pet Wumble is not available"; }

    InjectFromLevel<JubbleBoneRaceService> _race;
};

// Met while the pet is active and has been placed in the level.
class FTUECondition_PetWumbleActive : public CheckedOn<CheckFTUEEvent, CurrencyUpdatedEvent, WorkerCountChangedEvent> {
protected:
    bool HaveConditionsBeenMet() override { return _race && _race->PetActive() && _pets->IsPetWumbleActive(); }
    std::string Failure() override { return "Failed: No pet wumble is active"; }

    InjectFromLevel<JubbleBoneRaceService> _race;
    InjectFromLevel<PetWumbleFactory> _pets;
};

// Despite its name, this condition is met when the pet has become active since the condition was armed.
class FTUECondition_TriggeredCoopRace : public CheckedPerTick<> {
protected:
    void Initialise() override { _startedGameSessionWithRaceActive = IsPetActive(); }
    bool HaveConditionsBeenMet() override { return !_startedGameSessionWithRaceActive && IsPetActive(); }
    std::string Failure() override {
        return _startedGameSessionWithRaceActive ? "Failed: Game session was started with the event running"
                                                 : "Failed: Coop Race is not running";
    }

private:
    bool IsPetActive() const { return _race && _race->PetActive(); }

    InjectFromLevel<JubbleBoneRaceService> _race;
    bool _startedGameSessionWithRaceActive = false;
};
}  // namespace

CONTENT(FTUECondition_AllowInLTE)
CONTENT(FTUECondition_OnlyInLTE)
CONTENT(FTUECondition_HasEnteredLTE, _lteId)
CONTENT(FTUECondition_HasNeverEnteredLTE)
CONTENT(FTUECondition_IsLTEOpen)
CONTENT(FTUECondition_HasCoopRaceRunning)
CONTENT(FTUECondition_IsBattlePassActive)
CONTENT(FTUECondition_IsGoldenDareDiriActive)
CONTENT(FTUECondition_PetWumbleAvailable)
CONTENT(FTUECondition_PetWumbleActive)
CONTENT(FTUECondition_TriggeredCoopRace)
