#include "rewards/wheel/RewardWheelService.h"

#include <algorithm>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "engine/base/log.h"
#include "hud/api/HudMessages.h"
#include "level/api/WorkerMessages.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/inventory/InventoryLimitTestService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/refills/RefillingAllowance.h"
#include "rewards/wheel/ILevelInfoForWheel.h"
#include "rewards/wheel/RewardWheelSettings.h"

RewardWheelService::RewardWheelService()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<RewardWheelSettings>()) {
    on(&RewardWheelService::TakeSaveData);
    on([this](const SaveDataLoadedEvent&) {
        _timeService->AddBatchTick(callback(&RewardWheelService::Tick));
        publish(RewardWheelUpdatedEvent());
    });
    on([this](const DebugRewardWheelEvent& chosen) { _debugOverride = chosen; });
}

// These functions manage the free spins and the ad spins.

void RewardWheelService::TakeSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<RewardWheelSaveData>();
    if (_saveData->StoredAdSpins < 0) _saveData->StoredAdSpins = _settings.MaxStorableAdSpins;
    if (_saveData->StoredFreeSpins < 0) _saveData->StoredFreeSpins = _settings.MaxStorableSpins;
}

RefillingAllowance RewardWheelService::FreeSpins() const {
    return {_saveData->StoredFreeSpins, _saveData->LastFreeSpinTimeStamp, _settings.MaxStorableSpins,
            _settings.MinutesToRefreshSpins * 60};
}

RefillingAllowance RewardWheelService::AdSpins() const {
    return {_saveData->StoredAdSpins, _saveData->LastAdSpinTimeStamp, _settings.MaxStorableAdSpins,
            _settings.MinutesToRefreshAdSpins * 60};
}

int RewardWheelService::GetStoredSpinAmount() const { return _saveData ? _saveData->StoredFreeSpins : 0; }
int RewardWheelService::GetStoredAdSpinAmount() const { return _saveData ? _saveData->StoredAdSpins : 0; }

float RewardWheelService::GetNextRewardSpinInSeconds() const {
    return _saveData ? FreeSpins().SecondsToNext(_timeService->NowTicks()) : _settings.MinutesToRefreshSpins * 60;
}

float RewardWheelService::GetNextAdRewardSpinInSeconds() const {
    return _saveData ? AdSpins().SecondsToNext(_timeService->NowTicks()) : _settings.MinutesToRefreshAdSpins * 60;
}

void RewardWheelService::Tick() {
    if (!_saveData || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::RewardWheel)) return;
    UpdateSpins(FreeSpins(), "UpdateFreeSpins");
    UpdateSpins(AdSpins(), "UpdateAdSpins");
}

void RewardWheelService::UpdateSpins(RefillingAllowance spins, const char* source) {
    const RefillingAllowance::Change change = spins.Tick(_timeService->NowTicks());
    if (change == RefillingAllowance::Change::None) return;
    const bool isUnitAdded = change == RefillingAllowance::Change::UnitAdded;
    if (isUnitAdded) publish(RewardWheelUpdatedEvent());
    publish(SaveGameEvent{.Source = format("{} {}", source, isUnitAdded ? 2 : 1)});
}

void RewardWheelService::ResetFreeRewardSpin() {
    if (_saveData && _saveData->StoredFreeSpins < 1) FreeSpins().MakeDue(_timeService->NowTicks());
}

// These functions spend a spin and choose its prize.

std::optional<WheelSpinResult> RewardWheelService::TryClaimRewardWheel() {
    return GetStoredSpinAmount() > 0 ? Claim(FreeSpins(), "TryClaimRewardWheel") : std::nullopt;
}

std::optional<WheelSpinResult> RewardWheelService::TryClaimAdRewardWheel() {
    return GetStoredAdSpinAmount() > 0 ? Claim(AdSpins(), "TryClaimAdRewardWheel") : std::nullopt;
}

std::optional<WheelSpinResult> RewardWheelService::Claim(RefillingAllowance spins, const char* source) {
    std::optional<WheelSpinResult> prize;
    {
        const SaveTransaction save(SaveGameEvent{.HasPlayed = true, .Source = source});
        prize = _forcedRewards.empty() ? GiveRandomPrize() : GiveForcedPrize();
        if (!prize) return {};
        spins.TryClaim(_timeService->NowTicks());
    }
    publish(RewardWheelUpdatedEvent());
    return prize;
}

// Grants the forced reward. If the level has no free cell for a worker, the worker is stored until there is room.
std::optional<WheelSpinResult> RewardWheelService::GiveForcedPrize() {
    const auto reward = _forcedRewards.back();
    const Rewards shown = GetDisplayRewardData();
    const auto slot = std::ranges::find(shown, reward);
    const auto results = Grant(*reward, _level->FreeSpawnCell().value_or(GridVector()));
    if (!results) return {};
    results->RewardGiven = reward;
    return WheelSpinResult{results, slot == shown.end() ? 0 : int(slot - shown.begin())};
}

std::optional<WheelSpinResult> RewardWheelService::GiveRandomPrize() {
    const WheelSlots& slots = Slots();
    const std::optional<GridVector> cell = _level->FreeSpawnCell();
    std::vector<const RewardWheelRewardData*> eligible;
    for (int i = 0; i < int(slots.size()); ++i) {
        if (IsEligible(i, cell.has_value())) eligible.push_back(&slots[i]);
    }
    const auto overridden = std::ranges::find_if(eligible, [this](const RewardWheelRewardData* slot) {
        return _debugOverride.OverrideReward && slot->Name() == _debugOverride.SelectedRewardId;
    });
    const auto* slot = overridden != eligible.end() ? *overridden : _settings.GetRandomWeightedReward(eligible);
    const auto results = slot ? Grant(*slot->Data(), cell.value_or(GridVector())) : nullptr;
    if (!results) return {};
    results->RewardGiven = slot->Data();

    const int index = int(slot - slots.data());
    _saveData->TimesInARow = index == _saveData->LastSlot ? _saveData->TimesInARow + 1 : 1;
    _saveData->LastSlot = index;
    return WheelSpinResult{results, index};
}

const WheelSlots& RewardWheelService::Slots() const {
    return _settings.GetAllRewards(_cohortingService->CurrentCohortProfile);
}

bool RewardWheelService::IsEligible(int index, bool hasFreeCell) const {
    const RewardWheelRewardData& slot = Slots()[index];
    const auto reward = slot.Data();
    const bool cameLast = index == _saveData->LastSlot;
    if (!reward || (cameLast && _saveData->TimesInARow >= slot.MaxInARowAllowed)) return false;
    if (const auto* items = dynamic_cast<const RewardConsumable*>(reward.get()))
        return !_inventoryLimits->WouldPassLimit(items->VariantId, items->Count);
    return reward->RewardType() != RewardTypes::Worker || hasFreeCell;
}

// These functions calculate and grant the prizes.

double RewardWheelService::GoldOf(const RewardCurrencyInSeconds& reward) const {
    return _level->IncomePerSecond() * reward.SecondsOfIncome *
           _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalBonusLuckyWheelGoldProfit).value_or(1);
}

int RewardWheelService::LevelIndexOf(const RewardWorker& reward) const {
    return std::max(0, _level->SpawnerLevelIndex() + reward.WorkerModifier);
}

std::shared_ptr<RewardResults> RewardWheelService::Grant(const RewardData& reward, GridVector cell) {
    switch (reward.RewardType()) {
        case RewardTypes::Worker: return GrantWorker(*RewardAs<RewardWorker>(&reward), cell);
        case RewardTypes::CurrencyInSeconds: return GrantGold(*RewardAs<RewardCurrencyInSeconds>(&reward));
        case RewardTypes::Consumable: return GrantItems(*RewardAs<RewardConsumable>(&reward));
        default: return nullptr;
    }
}

std::shared_ptr<RewardResults> RewardWheelService::GrantWorker(const RewardWorker& reward, GridVector cell) {
    int level = LevelIndexOf(reward);
    const int lowest = _level->LowestWorkerLevelIndex();
    if (reward.UseCatchupRule && lowest < level && GameRandom->NextInt(2) != 0) level = lowest;
    if (_debugOverride.SelectedRewardWorker) level = _debugOverride.OverrideRewardWorker;

    const auto results = std::make_shared<WorkerRewardResults>();
    results->WorkerID = _level->NextWorkerId();
    results->SpawnPos = cell;
    results->WorkerLevelIndex = level;
    publish(GiveFreeWorkerEvent{
        .NewWorkerID = results->WorkerID, .Level = level, .BoxType = RewardBoxTypes::TimerBox, .SpawnPos = cell});
    return results;
}

std::shared_ptr<RewardResults> RewardWheelService::GrantGold(const RewardCurrencyInSeconds& reward) {
    const auto results = std::make_shared<CurrencyRewardInSecondsResults>();
    const double gold = results->GoldEarned = GoldOf(reward);
    publish(SetUICurrencyReserveEvent{CurrencyTypes::Gold, gold});
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromRewardWheel,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(CurrencyTypes::Gold, gold)}});
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold, .Amount = gold});
    return results;
}

std::shared_ptr<RewardResults> RewardWheelService::GrantItems(const RewardConsumable& reward) {
    if (!_inventoryService->GrantItems(reward.VariantId, reward.Count)) {
        logError(
            "[RewardWheelService] Player was awarded '{}' (x{}) from the wheel but it was unable to be granted. See "
            "above error",
            int(reward.VariantId), reward.Count);
        return nullptr;
    }
    const auto results = std::make_shared<ConsumableRewardResults>();
    results->VariantIds = {reward.VariantId};
    results->Quantities = {reward.Count};
    return results;
}

// These functions force rewards for the tutorial.

void RewardWheelService::PushForcedReward(std::shared_ptr<const RewardData> reward) {
    if (!reward) return logError("[RewardWheelService] There is no reward to force");
    ResetFreeRewardSpin();
    _forcedRewards.push_back(std::move(reward));
    publish(RewardWheelUpdatedEvent());
}

bool RewardWheelService::PopForcedReward() {
    if (_forcedRewards.empty()) return false;
    _forcedRewards.pop_back();
    return true;
}

// A forced reward replaces the most similar reward on the wheel. If none is similar, it takes the first slot that has
// no other forced reward.
RewardWheelService::Rewards RewardWheelService::GetDisplayRewardData() const {
    Rewards shown;
    for (const RewardWheelRewardData& slot : Slots()) shown.push_back(slot.Data());
    std::vector<char> isTaken(shown.size());
    const size_t forcedCount = _forcedRewards.size();
    for (size_t i = forcedCount - std::min(forcedCount, shown.size()); i < forcedCount; ++i) {
        const auto difference = [&](const auto& reward) {
            return reward ? reward->ComputeDifference(*_forcedRewards[i]) : RewardData::MAXIMUM_DIFFERENCE;
        };
        auto slot = std::ranges::min_element(shown, {}, difference) - shown.begin();
        if (difference(shown[slot]) == RewardData::MAXIMUM_DIFFERENCE)
            slot = std::ranges::find(isTaken, char(false)) - isTaken.begin();  // at least one slot is not taken yet
        shown[slot] = _forcedRewards[i];
        isTaken[slot] = true;
    }
    return shown;
}
