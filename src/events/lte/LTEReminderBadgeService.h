#pragma once
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class IPlayerDataService;
class ITimeService;
class LTEService;
class NewsScheduler;
class SystemUnlockingService;
struct ActiveLTEData;
struct GlobalLTESettings;
struct LTEReminderSaveData;

// Reminds players of an event while they are in the main campaign: toggles the event tab's badge, presents the Wumble
// that can be won, and opens the tab of a special event automatically. The HUD reads the badge's state from the save.
class LTEReminderBadgeService : public LivingObject {
public:
    LTEReminderBadgeService();
    void NotePageSeen();  // call this when the player has seen the event's page

private:
    enum class Badge { Unchanged, On, Off };
    Badge WantedBadge() const;
    void LTEBadgeReminder();
    void AnnounceEvent();
    DateTime NextReminder(const ActiveLTEData& event) const;
    void RemindOfSpecialEvent();
    void CheckLTESpecialHasStartedPopup();  // opens a special event's tab, unless the player has seen it
    bool CanStillWinSomething() const;
    void ShowSpecialEvent();
    void ShowMagicWumble();
    void NoteWumbleSeen(const std::string& eventId);
    LTEReminderSaveData& Reminder() const;

    Inject<LTEService> _lteService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<SystemUnlockingService> _systemUnlockingService;
    const GlobalLTESettings& _settings;
};
