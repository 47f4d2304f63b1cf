#include "ads/vizedozid/VizeDozidService.h"

#include <algorithm>
#include <utility>

#include "ads/api/VizeDozidMessages.h"
#include "ads/api/VizeDozidReward.h"
#include "ads/vizedozid/VizeDozidSettings.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/SaveMessages.h"
#include "core/time/TimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/storage/preferences.h"
#include "events/api/ILTEService.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "shop/purchases/IAPData.h"
#include "ui/NewsScheduler.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(VizeDozidSettings, DamageMultiplier, MaxedOutInMins, VizeDozidIAPs, StartingIndex, OfflineSimulationDuration)

VizeDozidService::VizeDozidService()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<VizeDozidSettings>()) {
    on([this](const GetSaveDataEvent& sections) {
        _current = sections.GetSaveData<VizeDozidSaveData>();
        _main = _playerDataService->MainSection<VizeDozidSaveData>();
    });
    on(&VizeDozidService::GrantVizeDozid);
    on([this](const LevelLoadedEvent&) {
        on(_timeService->OnUpdate, &VizeDozidService::EndInTime);
        AnnounceRefresh();
        run(BeginWaitingVisit());
    });
    on([this](const LevelStartedEvent&) { _hasLevelStarted = true; });
    // Before the level has started, this message is only published for obstacles that are already destroyed in the
    // save.
    on([this](const ObstacleDestroyedEvent&) {
        if (_hasLevelStarted && IsUnlocked()) ++_current->ObstaclesDestroyed;
    });
}

bool VizeDozidService::IsUnlocked() const {
    return _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::VizeDozid);
}

bool VizeDozidService::VizeDozidActive() const { return IsKingActive() && IsUnlocked(); }

double VizeDozidService::DPSMultiplier() const { return IsKingActive() ? _settings.DamageMultiplier : 1; }

DateTime VizeDozidService::GetExpireTime() const {
    return IsKingActive() ? _current->KingExpireTime : _timeService->Now();
}

double VizeDozidService::GetRemainingTime(bool forceMainGame) const {
    const VizeDozidSaveData& king = *(forceMainGame ? _main : _current);
    return std::max((king.KingExpireTime - _timeService->Now()).TotalSeconds(), 0.0) + king.WaitingMinutes * 60.0;
}

float VizeDozidService::CatchUpDuration() const {
    return _preferences->getFloat(DebugPlayerPrefDurationKey, _settings.OfflineSimulationDuration);
}

// The king may still be active after KingExpireTime, until the next tick of the level clock. In that case, the granted
// time is counted from now.
void VizeDozidService::GrantVizeDozid(const GrantVizeDozidEvent& grant) {
    if (!_current) return;
    if (grant.ForceMainGame && _main.get() != _current.get()) {
        _main->WaitingMinutes += grant.MinsToGrant;
        return;
    }
    VizeDozidSaveData& target = *_current;
    const bool starts = !std::exchange(target.KingActive, true);
    const DateTime now = _timeService->Now();
    target.KingExpireTime =
        (starts ? now : std::max(now, target.KingExpireTime)) + TimeSpan::FromMinutes(grant.MinsToGrant);
    target.LastGranted = now;
    target.ShowRefreshPopup = false;
    if (starts) {
        target.ObstaclesDestroyed = 0;
        publish(OnVizeDozidStartedEvent());
        run(DressWorkers());
    }
    publish(OnVizeDozidUpdatedEvent());
    publish(RefreshAllObstacleDamageEvent());
    publish(SaveGameEvent());
}

// Waits until the level clock runs. If the visit started earlier, the king would also work for the time that the player
// was away.
Task<> VizeDozidService::BeginWaitingVisit() {
    co_await until([this] { return _timeService->LevelClockRuns(); });
    if (const int minutes = std::exchange(_current->WaitingMinutes, 0)) GrantVizeDozid({.MinsToGrant = minutes});
}

// Updates the workers' appearance once the player can see the level. Waits a frame first, because the reward screen for
// the king only opens after the grant.
Task<> VizeDozidService::DressWorkers() {
    co_await nextFrame();
    co_await TollmarkUIPanelService::WaitUntilLevelIsSeen(*_scope);
    publish(OnVizeDozidVisualsUpdatedEvent());
}

void VizeDozidService::EndInTime() {
    if (IsKingActive() && _timeService->Now() > _current->KingExpireTime) DisableDizur();
}

void VizeDozidService::AnnounceRefresh() { _newsScheduler->Bring("King", callback(&VizeDozidService::OfferRefresh)); }

void VizeDozidService::OfferRefresh() {
    if (!_current->ShowRefreshPopup || IsKingActive() || !IsUnlocked() || !HasWork() || IsLockedOff(0)) return;
    publish(UIShowVizeDozidPopupEvent{.ShowRefreshOptions = true});
}

void VizeDozidService::NoteOffered() {
    if (std::exchange(_current->ShowRefreshPopup, false)) publish(SaveGameEvent{.Source = "VizeDozidOffered"});
}

void VizeDozidService::DisableDizur() {
    if (!IsKingActive()) return;
    _current->KingActive = false;
    _current->ShowRefreshPopup = true;
    publish(OnVizeDozidUpdatedEvent());
    publish(OnVizeDozidVisualsUpdatedEvent());
    publish(RefreshAllObstacleDamageEvent());
    publish(SaveGameEvent());
    AnnounceRefresh();
}

void VizeDozidService::GiveFreeVisit() {
    _current->FreeVisits = 1;
    publish(OnVizeDozidUpdatedEvent());
    publish(SaveGameEvent{.Source = "GiveFreeVizeDozid"});
}

void VizeDozidService::TakeFreeVisit(int minutes) {
    const SaveTransaction save(SaveGameEvent{.HasPlayed = true, .Source = "TakeFreeVizeDozid"});
    _current->FreeVisits = 0;
    publish(GrantVizeDozidEvent{.MinsToGrant = minutes});
}

int VizeDozidService::GetKingRewardInMins(int index) const {
    int minutes = 0;
    for (const RewardHolder& reward : _settings.VizeDozidIAPs.at(size_t(index))->AllRewards) {
        if (const auto* time = RewardAs<RewardVizeDozid>(reward.RewardData.get())) minutes += time->MinsToReward;
    }
    return minutes;
}

// Ignores obstacles that workers cannot dig, because the king only speeds up digging.
bool VizeDozidService::HasWork() const {
    return _obstacles && std::ranges::any_of(_obstacles->RemainingObstaclesByList(), &ObstacleInstance::IsTargetable);
}

bool VizeDozidService::IsLockedOff(int index) const {
    if (!_activeCampaign->IsEvent()) return false;
    const double seconds = GetKingRewardInMins(index) * 60.0 + (VizeDozidActive() ? GetRemainingTime() : 0);
    return seconds >= _lteService->GetLTETimeInSeconds();
}

bool VizeDozidService::IsMaxedOut(int index) const {
    if (IsLockedOff(index)) return true;
    return IsKingActive() && GetRemainingTime() + GetKingRewardInMins(index) * 60.0 >= _settings.MaxedOutInMins * 60.0;
}
