#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/api/ILTEFlags.h"
#include "events/lte/LTECalendar.h"

class ActiveCampaign;
class ConfigService;
class GameStateService;
class IPlayerDataService;
class ITimeService;
class LocalLeaderboardService;
class PlayerLevels;
class SystemUnlockingService;
struct ActiveLTEData;
struct CompletedFTUEEvent;
struct LocalLeaderboardSettings;

// Runs the limited-time events: follows their calendar, takes the player into an event's campaign and out again, and
// ends the event when the player's time is up. It owns the event's record in the save, from the start to the claim.
class LTEService : public Living, public ILTEService, public ILTEFlags {
public:
    LTEService();

    // The calendar (LTEService.cpp).
    LTEStates LTEState() const override { return _state; }
    LTECalendarEntry GetActiveLTECalendar() const override;
    const std::vector<LTECalendarEntry>& OrderedCalendar() const override { return _calendar.Entries(); }
    const LTESettings* GetLTESettings(std::string_view id) const override;
    const LTESettings* CurrentLTESettings() const;  // of the calendar's entry; null without one
    float GetLTETimeInSeconds() const override;
    float GetLTEDurationInSeconds() const { return GetActiveLTECalendar().Times.EventDurationInSeconds; }
    float CalculateLTENormalisedProgress() const;  // below 0 before the event, above 1 after it
    void ResetToDebugCalendar(const DebugCalendarData& request);

    // The player's event.
    ActiveLTEData* GetActiveLTESaveData() const;  // null without one
    std::string GetActiveLTEID() const override;
    bool IsLTEInProgress() const override;
    bool IsLTEFinished() const;
    double Flags() const;
    double Trophies() const;

    // Going in and out, and being paid (LTECampaign.cpp).
    void LTEEventButtonPress() override;
    void StartLTEEvent();
    void EnterLTE();
    void ExitLTE();
    void GrantAllLTEFlagRewards();  // those that are not paid yet; for the main campaign
    void EndEvent();                // pays the prize for the player's place

    // Flags (LTECampaign.cpp). The reward at index i needs i + 1.
    bool IsRewardClaimable(int flagsRequired) const { return IsLTEInProgress() && Flags() >= flagsRequired; }
    int GetTotalFlagInCampaign() const override;  // rewards
    int GetFlagAlreadyCollected() const override;
    std::vector<int> GetFlagsOfLevels() const;  // obstacles, as are the following
    int GetTotalFlagInLevel() const override;
    int GetTotalFlagsInPreviousLevels() const override;
    int GetAllFlagsInCampaign() const;

    // The player's place is worked out now and then, and when trophies come.
    const LocalLeaderboardSettings* CurrentLeaderboardSettings() const;  // may be null
    void ForceRefreshLeaderboard() override;
    int LeaderboardRefreshRateInSeconds() const;
    void OverrideLeaderboardRefreshRate(int seconds);

private:
    AccountData& Account() const;
    const LTESettings* FindLTESettings(std::string_view id) const;
    bool ReadDebugCalendar();
    void SetAllCalendarEvents();
    void InitLTE();
    void CheckLTETimer();
    void CheckLeaderboardRefreshTimer();
    void UpdateStates();
    void AnnounceState();
    bool IsEventRunning() const;  // the player's, which is then not to be finalised
    void TriggerFinalizeEvent();
    void GoOnIfEndedTooEarly();
    void LeadOut();
    Task<> TryTriggerForceQuit();
    void CheckTimedOffers();
    Task<> TryTriggerPostLTEOffers();
    void ResetAllPostLTEOffers();
    void CheckLTEMagicWumbleShowCase();
    void ExplainFlagsOnce(const CompletedFTUEEvent& section);
    void SwitchCampaign(const std::string& campaignId);

    Inject<Scope> _scope;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<LocalLeaderboardService> _leaderboardService;

    const bool _isForceLocked;
    LTECalendar::Events _events;
    LTECalendar _calendar;
    LTEStates _state = LTEStates::NoMoreEvents;
    bool _initialized = false;
    Task<> _forcedExit;
    int _overriddenRefreshSeconds = -1;
    int64_t _lastRefreshTimeTicks = 0;
};
