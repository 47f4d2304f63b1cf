#pragma once
#include "ads/api/IVizeDozidService.h"
#include "core/application/InjectFromLevel.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class ILTEService;
class IPlayerDataService;
class NewsScheduler;
class ObstacleFactory;
class Preferences;
class SystemUnlockingService;
class TimeService;
struct GrantVizeDozidEvent;
struct VizeDozidSettings;

// Keeps for each campaign how long the king (Vize Dozid) stays. This service lets him come and go, counts the obstacles
// that were broken since he came, and offers another visit when he has gone.
class VizeDozidService : public LivingObject, public IVizeDozidService {
public:
    VizeDozidService();
    const VizeDozidSettings& Settings() const { return _settings; }
    const Saved<VizeDozidSaveData>& SaveData() const { return _current; }  // empty until the save is loaded

    bool VizeDozidActive() const override;
    double DPSMultiplier() const override;
    DateTime GetExpireTime() const override;
    double GetRemainingTime(bool forceMainGame = false) const;  // in seconds, with the time that waits at home
    void DisableDizur() override;
    float CatchUpDuration() const;  // the seconds that a replay takes; testers can change them

    // In these functions, `index` is the place of a product in the settings.

    int GetKingRewardInMins(int index) const;
    bool HasWork() const;               // whether the level has an obstacle that the king can help to break
    bool IsLockedOff(int index) const;  // whether this product would let him stay until the event ends
    bool IsMaxedOut(int index) const;   // true if IsLockedOff is, or if this product would extend his stay too far
    void NoteOffered();                 // call this when the player has seen what the next visit costs
    void GiveFreeVisit();               // makes the next visit free
    bool HasFreeVisit() const { return _current && _current->FreeVisits > 0; }
    void TakeFreeVisit(int minutes);

private:
    void GrantVizeDozid(const GrantVizeDozidEvent& grant);
    Task<> BeginWaitingVisit();
    Task<> DressWorkers();
    void EndInTime();
    void AnnounceRefresh();
    void OfferRefresh();
    bool IsKingActive() const { return _current && _current->KingActive; }
    bool IsUnlocked() const;

    Inject<Scope> _scope;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<IPlayerDataService> _playerDataService;
    Inject<TimeService> _timeService;
    Inject<ILTEService> _lteService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<Preferences> _preferences;
    InjectFromLevel<ObstacleFactory> _obstacles;
    const VizeDozidSettings& _settings;
    Saved<VizeDozidSaveData> _current, _main;  // both are the same record outside events
    bool _hasLevelStarted = false;
};
