#pragma once
#include <optional>

#include "core/save/data/ActiveLTEData.h"
#include "engine/base/scope.h"
#include "events/lte/LTECalendar.h"

class ActiveCampaign;
class ConfigService;
class IPlayerDataService;
class ITimeService;
class LTEEnding;
class SystemUnlockingService;

// Keeps track of the limited-time events, and of the player's progress in the event that they have started. Owns the
// save record of that event.
class LTEService : public LivingObject, public ILTEService {
public:
    LTEService();

    // These functions are about the calendar and its current event.

    LTEStates LTEState() const override { return _state; }
    bool HasWonSomething() const override;
    LTECalendarEntry GetActiveLTECalendar() const override;
    const std::vector<LTECalendarEntry>& OrderedCalendar() const override { return _calendar.Entries(); }
    const LTECalendar::Events& AllEvents() const { return _events; }
    const LTESettings* GetLTESettings(std::string_view id) const override;
    // Like GetLTESettings, but does not log an unknown id.
    const LTESettings* FindLTESettings(std::string_view id) const;
    const LTESettings* CurrentLTESettings() const;  // the event of GetActiveLTECalendar; null when there is none
    float GetLTETimeInSeconds() const override;
    float GetLTEDurationInSeconds() const { return GetActiveLTECalendar().Times.EventDurationInSeconds; }
    float CalculateLTENormalisedProgress() const;  // 0 before the event, above 1 after it
    void ResetToDebugCalendar(const DebugCalendarData& request);

    // These functions are about the event that the player has started.

    ActiveLTEData* GetActiveLTESaveData() const;  // null when the player has started no event
    std::string GetActiveLTEID() const override;
    std::optional<LTEProgress> Progress() const;
    bool IsLTEInProgress() const override { return Progress() && Progress() != LTEProgress::Over; }
    bool IsLTEFinished() const { return IsLTEInProgress() && Progress() != LTEProgress::Running; }
    double Flags() const;
    double Trophies() const;
    int GetFlagAlreadyCollected() const override;
    int GetTotalFlagInCampaign() const override;

    bool CanPlay();                      // whether the event that the page shows can be played now
    bool BeginEvent();                   // returns false if no event can start
    Saved<ActiveLTEData> RemoveEvent();  // called when the event's prize is paid

private:
    AccountData& Account() const;
    bool ReadDebugCalendar();
    void SetAllCalendarEvents();
    void InitLTE();
    void CheckLTETimer();
    bool UpdateStates();
    void AnnounceState();

    Inject<Scope> _scope;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<LTEEnding> _ending;
    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;

    const bool _isForceLocked;
    LTECalendar::Events _events;
    LTECalendar _calendar;
    LTEStates _state = LTEStates::NoMoreEvents;
    bool _initialized = false;
};
