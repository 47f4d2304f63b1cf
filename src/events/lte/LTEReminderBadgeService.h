#pragma once
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class IPlayerDataService;
class ITimeService;
class LTEService;
class SalesTurn;
class SystemUnlockingService;
struct GlobalLTESettings;
struct LTEReminderSaveData;

// Calls the player to an event while they play the main campaign. It switches the tab's badge in the save, which the
// HUD reads, shows off the Wumble that an event gives, and opens the tab of a special event by itself.
class LTEReminderBadgeService : public Living {
public:
    LTEReminderBadgeService();
    void CheckLTESpecialHasStartedPopup();  // when the player comes back to a level

private:
    enum class Badge { Unchanged, On, Off };
    void TimerTick();
    Badge WantedBadge() const;
    void LTEBadgeReminder();
    void RemindOfSpecialEvent();
    bool CanStillWinSomething() const;
    void CheckLTEMagicWumbleShowCase();
    LTEReminderSaveData& Reminder() const;

    Inject<LTEService> _lteService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<SalesTurn> _salesTurn;
    Inject<SystemUnlockingService> _systemUnlockingService;
    const GlobalLTESettings& _settings;
    bool _showLTEScreen = false;  // as soon as the player is free
};
