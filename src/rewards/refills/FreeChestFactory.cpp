#include "rewards/refills/FreeChestFactory.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/refills/RefillStore.h"

CONTENT(FreeChestSettings, MaxStorableChests, MaxStorableAdChests, MinutesToRefreshChests, ChestIndexToDisplayNextChest,
        freeChestValueDefinitions)

void FreeChestSettings::Loaded(const Json& json, FieldReader& reader) {
    if (freeChestValueDefinitions.empty()) reader.error(json, "freeChestValueDefinitions needs at least one chest");
}

static void announceFreeChest() {
    publish(FreeChestsUpdatedEvent());
    publish(SaveGameEvent{.Source = "GiveFreeChest"});
}

FreeChestFactory::FreeChestFactory()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<FreeChestSettings>()) {
    on(&FreeChestFactory::TakeSaveData);
    on([this](const SaveDataLoadedEvent&) {
        publish(FreeChestsUpdatedEvent());
        _timeService->AddBatchTick(callback(&FreeChestFactory::Tick));
    });
}

void FreeChestFactory::TakeSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<FreeChestSaveData>();
    int& index = _saveData->CurrentChestIndex;  // the sequence may have become shorter since the save
    index = std::max(index, 0) % std::max(_settings.MaxLevel() + 1, 1);
}

RefillStore FreeChestFactory::Store() const {
    return {_saveData->StoredFreeChests, _saveData->LastFreeChestTimeStamp, _settings.MaxStorableChests,
            _settings.MinutesToRefreshChests * 60};
}

ChestTypes FreeChestFactory::GetNextChest() const {
    return _settings.GetValue(_saveData ? _saveData->CurrentChestIndex : 0);
}
int FreeChestFactory::GetFreeChestAmount() const { return _saveData ? _saveData->StoredFreeChests : 0; }
int FreeChestFactory::GetAdChestAmount() const { return _saveData ? _saveData->StoredAdChests : 0; }

float FreeChestFactory::GetNextFreeChestInSeconds() const {
    return _saveData ? Store().SecondsToNext(_timeService->NowTicks()) : 0;
}

std::optional<FreeChestFactory::RareChest> FreeChestFactory::TryGetNextRareChestIndex() const {
    if (!_saveData) return {};
    for (int i = _saveData->CurrentChestIndex; i <= _settings.MaxLevel(); ++i) {
        const ChestTypes chest = _settings.GetValue(i);
        if (int(chest) >= _settings.ChestIndexToDisplayNextChest)
            return RareChest{chest, i - _saveData->CurrentChestIndex};
    }
    return {};
}

void FreeChestFactory::Tick() {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::Store)) return;
    switch (Store().Tick(_timeService->NowTicks())) {
        case RefillStore::Change::Started: return publish(SaveGameEvent{.Source = "FreeChestFactory Tick"});
        case RefillStore::Change::Refilled: return announceFreeChest();
        case RefillStore::Change::None: return;
    }
}

void FreeChestFactory::GiveFreeChest() {
    Store().Refill();
    announceFreeChest();
}

ChestToOpen FreeChestFactory::ChestToClaim() const {
    return {.ChestType = GetNextChest(),
            .ProgressionLevel = _playerLevels->CurrentRewardProgressionLevel(),
            .CollectionMethod = ChestCollectionMethodTypes::FromFreeShop};
}

void FreeChestFactory::ClaimFreeChestReward(const Json& claimSourceParams, bool isForVideo) {
    if (GetFreeChestAmount() < 1 && GetAdChestAmount() < 1) return;
    const OneSave save("ClaimFreeChestReward");
    ChestToOpen chest = ChestToClaim();
    chest.ClaimSourceParameters = claimSourceParams;
    _saveData->CurrentChestIndex = (_saveData->CurrentChestIndex + 1) % (_settings.MaxLevel() + 1);
    int& adChests = _saveData->StoredAdChests;
    const bool isFree = !(isForVideo && adChests > 0) && Store().TryClaim(_timeService->NowTicks());
    adChests = isFree ? std::min(adChests + 1, _settings.MaxStorableAdChests) : adChests - 1;
    publish(GrantChestEvent{chest});
    publish(FreeChestsUpdatedEvent());
}
