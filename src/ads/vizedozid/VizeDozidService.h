#pragma once
#include "ads/api/IVizeDozidService.h"
#include "core/application/FromLevel.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class Doorkeeper;
class ILTEService;
class IPlayerDataService;
class ITimeService;
class ObstacleFactory;
class Preferences;
class SystemUnlockingService;
struct GrantVizeDozidEvent;
struct VizeDozidSettings;

// Keeps how long Vize Dozid stays, in each campaign by itself. It starts him, ends him by the clock, counts what is dug
// meanwhile, and offers him again when he has gone.
class VizeDozidService : public Living, public IVizeDozidService {
public:
    VizeDozidService();
    const VizeDozidSettings& Settings() const { return _settings; }
    const Saved<VizeDozidSaveData>& SaveData() const { return _current; }  // none until the save is handed out

    bool VizeDozidActive() const override;
    double DPSMultiplier() const override;
    DateTime GetExpireTime() const override;
    double GetRemainingTime(bool forceMainGame = false) const;  // seconds; negative after his end
    void DisableDizur() override;
    float CatchUpDuration() const;  // of the settings, unless a tester has chosen another

    // The products, by their place in the settings.
    int GetKingRewardInMins(int index) const;
    bool HasWork() const;               // there is something to dig in the level
    bool IsLockedOff(int index) const;  // he would stay until the event ends
    bool IsMaxedOut(int index) const;   // the same, or he would stay longer than he may
    void NoteOffered();                 // the player has seen what his next visit costs
    void GiveFreeVisit();               // the next product costs nothing
    bool HasFreeVisit() const { return _current && _current->FreeVisits > 0; }
    void TakeFreeVisit(int minutes);

private:
    void GrantVizeDozid(const GrantVizeDozidEvent& grant);
    void EndInTime();
    void AnnounceRefresh();
    void OfferRefresh();
    bool IsKingActive() const { return _current && _current->KingActive; }
    bool IsUnlocked() const;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<ILTEService> _lteService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<Doorkeeper> _doorkeeper;
    Inject<Preferences> _preferences;
    FromLevel<ObstacleFactory> _obstacles;
    const VizeDozidSettings& _settings;
    Saved<VizeDozidSaveData> _current, _main;  // the same outside events
    bool _hasLevelStarted = false;
};
