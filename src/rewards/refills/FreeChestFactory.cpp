#include "rewards/refills/FreeChestFactory.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/refills/RefillingAllowance.h"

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

RefillingAllowance FreeChestFactory::Allowance() const {
    return {_saveData->StoredFreeChests, _saveData->LastFreeChestTimeStamp, _settings.MaxStorableChests,
            _settings.MinutesToRefreshChests * 60};
}

ChestTypes FreeChestFactory::GetNextChest() const {
    return _settings.GetValue(_saveData ? _saveData->CurrentChestIndex : 0);
}
int FreeChestFactory::GetFreeChestAmount() const { return _saveData ? _saveData->StoredFreeChests : 0; }
int FreeChestFactory::GetAdChestAmount() const { return _saveData ? _saveData->StoredAdChests : 0; }

float FreeChestFactory::GetNextFreeChestInSeconds() const {
    return _saveData ? Allowance().SecondsToNext(_timeService->NowTicks()) : 0;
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
    switch (Allowance().Tick(_timeService->NowTicks())) {
        case RefillingAllowance::Change::Started: return publish(SaveGameEvent{.Source = "FreeChestFactory Tick"});
        case RefillingAllowance::Change::UnitAdded: return announceFreeChest();
        case RefillingAllowance::Change::None: return;
    }
}

void FreeChestFactory::GiveFreeChest() {
    Allowance().AddUnit();
    announceFreeChest();
}

ChestParameters FreeChestFactory::ChestToClaim() const {
    return {.ChestType = GetNextChest(),
            .ProgressionLevel = _campaignProgress->CurrentRewardProgressionLevel(),
            .CollectionMethod = ChestCollectionMethodTypes::FromFreeShop};
}

void FreeChestFactory::ClaimFreeChestReward(const Json& claimSourceParams, bool isForVideo) {
    if (GetFreeChestAmount() < 1 && GetAdChestAmount() < 1) return;
    const SaveTransaction save("ClaimFreeChestReward");
    ChestParameters chest = ChestToClaim();
    chest.ClaimSourceParameters = claimSourceParams;
    _saveData->CurrentChestIndex = (_saveData->CurrentChestIndex + 1) % (_settings.MaxLevel() + 1);
    int& adChests = _saveData->StoredAdChests;
    const bool isFree = !(isForVideo && adChests > 0) && Allowance().TryClaim(_timeService->NowTicks());
    adChests = isFree ? std::min(adChests + 1, _settings.MaxStorableAdChests) : adChests - 1;
    publish(GrantChestEvent{chest});
    publish(FreeChestsUpdatedEvent());
}
