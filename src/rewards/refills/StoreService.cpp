#include "rewards/refills/StoreService.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RefillSaveData.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/format.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/RefillingAllowance.h"
#include "rewards/refills/StoreSettings.h"

StoreService::StoreService()
    : _freeGems(Inject<ConfigService>()->GetGlobalConfig<GlobalStoreSettings>().FreeGemSettings) {
    on([this](const GetSaveDataEvent& sections) { _saveData = sections.GetSaveData<StoreSaveData>(); });
    on([this](const SaveDataLoadedEvent&) {
        _timeService->AddBatchTick(callback(&StoreService::Tick));
        publish(FreeGemsUpdatedEvent());
    });
}

RefillingAllowance StoreService::FreeGems() const {
    return {_saveData->StoredFreeGems, _saveData->LastFreeGemsTimeStamp, _freeGems.MaxStoredFreeGems,
            _freeGems.HoursToRefreshFreeGems * 60 * 60};
}

RefillingAllowance StoreService::AdGems() const {
    return {_saveData->StoredAdFreeGems, _saveData->LastFreeAdGemsTimeStamp, _freeGems.MaxStoredAdFreeGems,
            _freeGems.HoursToRefreshAdWatchFreeGems * 60 * 60};
}

static void announceGems(RefillingAllowance::Change change, const char* source) {
    if (change == RefillingAllowance::Change::None) return;
    const bool isUnitAdded = change == RefillingAllowance::Change::UnitAdded;
    if (isUnitAdded) publish(FreeGemsUpdatedEvent());
    publish(SaveGameEvent{.Source = format("{} {}", source, isUnitAdded ? 2 : 1)});
}

void StoreService::Tick() {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::Store)) return;
    announceGems(FreeGems().Tick(_timeService->NowTicks()), "UpdateFreeGems");
    announceGems(AdGems().Tick(_timeService->NowTicks()), "UpdateAdFreeGems");
}

void StoreService::ClaimFreeGems(Vec3 screenPosition, bool useFlyout, const std::string& analyticsClaimSource,
                                 const Json& analyticsClaimSourceParameters, bool isForVideo) {
    const int64_t now = _timeService->NowTicks();
    const bool isPaid = isForVideo && GetStoredAdFreeGemsAmount() > 0;
    const bool isFree = !isPaid && FreeGems().TryClaim(now);
    if (!isFree && !AdGems().TryClaim(now)) return;
    publish(GrantCurrencyEvent{
        .Type = CurrencyTypes::Gem,
        .Amount = double(_freeGems.AmountOfGemsToGive),
        .ShowFlyout = useFlyout,
        .Pos = screenPosition,
        .ScreenSpace = true,
        .CollectionMethod = isFree ? CollectionMethodTypes::FromFreeGems : CollectionMethodTypes::FromAdFreeGems,
        .AnalyticsClaimSource = analyticsClaimSource,
        .AnalyticsClaimSourceParameters = analyticsClaimSourceParameters});
    publish(FreeGemsUpdatedEvent());
    publish(SaveGameEvent{.Source = "ClaimFreeGems"});
}

int StoreService::GetStoredFreeGemsAmount() const { return _saveData ? _saveData->StoredFreeGems : 0; }
int StoreService::GetStoredAdFreeGemsAmount() const { return _saveData ? _saveData->StoredAdFreeGems : 0; }
float StoreService::GetNextFreeGemsInSeconds() const { return FreeGems().SecondsToNext(_timeService->NowTicks()); }
float StoreService::GetNextAdFreeGemsInSeconds() const { return AdGems().SecondsToNext(_timeService->NowTicks()); }

float StoreService::GetNextAvailableFreeGemsInSeconds() const {
    const bool hasAny = GetStoredFreeGemsAmount() > 0 || GetStoredAdFreeGemsAmount() > 0;
    return hasAny ? GetNextFreeGemsInSeconds() : std::min(GetNextFreeGemsInSeconds(), GetNextAdFreeGemsInSeconds());
}

std::string StoreService::GetNextAvailableFreeGemsTimer() const {
    return GetFormattedTimeFromSeconds(GetNextAvailableFreeGemsInSeconds(), TimeFormatOptions::SequentialNumbersOnly, 2,
                                       /*roundUp*/ false, /*daysMax*/ true);
}

void StoreService::GiveChest(const Asset<ChestRewardOverrideSettings>& contents) {
    _saveData->GiftedChest = contents.address();
    publish(GiftedChestUpdatedEvent());
    publish(SaveGameEvent{.Source = "GiftedChest"});
}

Asset<ChestRewardOverrideSettings> StoreService::GiftedChest() const {
    if (!_saveData || _saveData->GiftedChest.empty() || _activeCampaign->IsEvent()) return {};
    return Asset<ChestRewardOverrideSettings>(_saveData->GiftedChest);
}

void StoreService::TakeGiftedChest() {
    if (!_saveData->GiftedChest.empty()) GiveChest({});
}
