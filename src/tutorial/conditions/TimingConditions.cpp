// Tutorial conditions about completed lessons, received messages and elapsed time.
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "level/api/DerizurodoruMessages.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"

namespace {
// A lesson also counts as completed if the player discovered on their own what it teaches.
class FTUECondition_HasCompletedFtueSection : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        return _ftueService->HasCompletedFTUE(_ftueToCheck) || (_orIsInFirstLTE && IsInFirstLTE());
    }
    std::string Failure() override { return "Failed: Has not completed FTUE section: " + enumName(_ftueToCheck); }

    FTUESectionId _ftueToCheck{};
    bool _orIsInFirstLTE = false;  // whether the condition is also met during the player's first event

private:
    bool IsInFirstLTE() const {
        return _activeCampaign->IsEvent() && _playerDataService->Section<AccountData>()->IsFirstTimeEnteringLTE;
    }

    InjectFromLevel<FTUEService> _ftueService;
    InjectFromLevel<ActiveCampaign> _activeCampaign;
    InjectFromLevel<IPlayerDataService> _playerDataService;
};

// Met once a message of this type has been sent since the condition was armed.
template <class Message>
class FTUECondition_WaitUntilEventRaised : public FTUECondition {
protected:
    void Initialise() override {
        _hasMetConditions = false;
        Listen<Message>([this] {
            _hasMetConditions = true;
            Recheck();
        });
    }
    bool HaveConditionsBeenMet() override { return IsArmed() && _hasMetConditions; }

private:
    bool _hasMetConditions = false;
};

class FTUECondition_WhenDerizurodoruShown : public FTUECondition_WaitUntilEventRaised<ShowDerizurodoruEvent> {
protected:
    std::string Failure() override { return "Failed: Has not show Derizurodoru"; }
};

class FTUECondition_HasBeenXSecondsSinceGameStart : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return SecondsLeft() <= 0; }
    std::string Failure() override {
        return format("Failed: Has not been {:g} second(s) since game start. Time Remaining - {:.0f} seconds",
                      _secondsSinceGameStart, SecondsLeft());
    }

    float _secondsSinceGameStart = 60;

private:
    static constexpr float START_TIME_BUFFER = 15;  // extra seconds for loading
    double SecondsLeft() const { return _secondsSinceGameStart + START_TIME_BUFFER - Game::current().realTime(); }
};

class FTUECondition_WaitXSecondsAfterOtherSoftReminder : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        const auto active = _ftueService->ActiveFTUESoftReminder();
        return active ? active == _tooltipId : SecondsLeft() <= 0;
    }
    std::string Failure() override {
        if (const auto active = _ftueService->ActiveFTUESoftReminder(); active && active != _tooltipId)
            return "Failed: Showing Soft Reminder: " + enumName(*active);
        if (SecondsLeft() <= 0) return "Failed: ";
        return format("Need to wait X time after previous soft reminder: {:.2f} second(s).", SecondsLeft());
    }

    FTUESoftReminderId _tooltipId = FTUESoftReminderId::UpgradeCards;  // the reminder that has this condition
    float _postSoftReminderSecondsBuffer = 10;

private:
    double SecondsLeft() const {
        return _ftueService->LastOtherReminderTime(_tooltipId) + _postSoftReminderSecondsBuffer -
               Game::current().time();
    }

    InjectFromLevel<FTUEService> _ftueService;
};
}  // namespace

CONTENT(FTUECondition_HasCompletedFtueSection, _ftueToCheck, _orIsInFirstLTE)
CONTENT(FTUECondition_WhenDerizurodoruShown)
CONTENT(FTUECondition_HasBeenXSecondsSinceGameStart, _secondsSinceGameStart)
CONTENT(FTUECondition_WaitXSecondsAfterOtherSoftReminder, _tooltipId, _postSoftReminderSecondsBuffer)
