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

// Manages the visits of the king (Vize Dozid), which are saved per campaign. Starts and ends them, counts the obstacles
// destroyed since he arrived, and offers another visit after he has left.
class VizeDozidService : public LivingObject, public IVizeDozidService {
public:
    VizeDozidService();
    const VizeDozidSettings& Settings() const { return _settings; }
    const Saved<VizeDozidSaveData>& SaveData() const { return _current; }  // empty until the save is loaded

    bool VizeDozidActive() const override;
    double DPSMultiplier() const override;
    DateTime GetExpireTime() const override;
    double GetRemainingTime(bool forceMainGame = false) const;  // in seconds, including visits that have not started
    void DisableDizur() override;
    float CatchUpDuration() const;  // length of the offline replay in seconds; testers can override it

    // In these functions, `index` refers to VizeDozidSettings::VizeDozidIAPs.

    int GetKingRewardInMins(int index) const;
    bool HasWork() const;               // whether the level has an obstacle that the king can help to break
    bool IsLockedOff(int index) const;  // whether this visit would last until the event ends
    bool IsMaxedOut(int index) const;   // true if IsLockedOff, or if the extended visit would reach the maximum
    void NoteOffered();                 // call this when the player has seen an offer for a visit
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
