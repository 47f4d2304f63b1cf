#include "level/launcher/SpawnerController.h"

#include <algorithm>
#include <cmath>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/SpawnerData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/util/Numbers.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelViews.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/gates/CheckPointStatService.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/ShopMessages.h"

static constexpr int CatchupDistance = 3;  // a lone worker more levels than this below bought ones gets a partner
static constexpr const char* BuyersCohort = "BonusBoxSegment";

SpawnerController::SpawnerController() : _settings(_configService->NeedDynamicConfig<SpawnerSettings>()) {
    on([this](const DebugBonusBoxChangedEvent& options) { _debugOptions = options; });
    on([this](const IAPPurchasedEvent&) { StartPurchaserSegment(); });
    on([this](const GiveBonusBoxRewardEvent& opened) { GiveRandomBonusBoxReward(opened.Pos); });
    on([this](const SystemsUpdatedEvent&) { CheckFreeSpawnerUIActive(); });
    on([this](const TriggerTimeSkipEvent& skip) { TimeSkip(skip.SecondsToSkip); });
    on([this](const GateOpenedEvent& gate) {
        if (gate.PlayTransition && _stateData) _stateData->TotalGemBoxBoughtPerCheckpoint = 0;
    });
    on([this](const GetSaveDataEvent& sections) { _stateData = sections.GetSaveData<SpawnerData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    on([this](const WorkerCountChangedEvent&) { UpdateSpawnerLevel(); });
}

void SpawnerController::RegisterStateData() {
    UpdateSpawnerLevel();
    CheckFreeSpawnerUIActive();
    _timeService->AddBatchTick(callback(&SpawnerController::Tick));
}

void SpawnerController::SetLock(ElementId owner, bool state) {
    std::erase(_locks, owner);
    if (state) _locks.push_back(owner);
}

void SpawnerController::Tick() {
    const int64_t now = _timeService->NowTicks();
    const auto isOver = [now](std::optional<int64_t> end) { return end && now >= *end; };
    if (isOver(_stateData->SpawnLimitResetTimeTicks)) _stateData->Reset();
    if (isOver(_stateData->SegmentResetTime)) {
        _stateData->ResetSegment();
        PostProcessCohortingProfiles();
    }
    if (!_locks.empty()) return;
    if (_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers)) RunFreeTimerReward(now);
    if (_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BonusBoxes)) RunBonusReward(now);
}

std::optional<GridVector> SpawnerController::CanSpawnBox(bool ignoreLimit, int skipCount) const {
    if (!_locks.empty()) return {};
    std::vector<GridVector> promised;
    if (_activeAdWatchGridPos) promised.push_back(*_activeAdWatchGridPos);
    return _grid->TryGetAvailableSpawnLocation(promised, ignoreLimit, skipCount);
}

std::optional<GridVector> SpawnerController::CanSpawnBonusBox(bool ignoreLimit) const {
    if (_boxFactory->HasBonusBoxActive() || _activeAdWatchGridPos) return {};
    return CanSpawnBox(ignoreLimit);
}

float SpawnerController::GetTimerCycleInSeconds() const {
    const float gates = float(_checkPointStatService->ModifyValue(
        CheckPointStatTypes::CheckPointWorkerSpawnTimeReduction, _settings.FreeTimerReward.TimedSecondsPerCycle));
    const double treats = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxWorkerSpawnTimeReduction, gates);
    return float(treats - _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerSpawnTimeReduction).value_or(0));
}

// The timer keeps one finished cycle at most: without a free cell it waits full, and what else was due is lost.
void SpawnerController::RunFreeTimerReward(int64_t now) {
    int64_t& last = _stateData->FreeTimedSpawnerData.LastTimeSpawnedTicks;
    if (last == 0) last = now;
    const double cycle = GetTimerCycleInSeconds(), elapsed = TicksToSeconds(now - last);
    const double cycles = cycle > 0 ? elapsed / cycle : 0;
    if (ISpawnerView* view = _spawnerFactory->SpawnerUI()) view->SetFill(float(cycles), float(cycle - elapsed));
    const int due = Truncate<int>(cycles);
    if (due < 1) return;

    const int launched = LaunchFreeWorkers(due);
    if (launched == due) {
        last = now - SecondsToTicks(elapsed - cycle * due);
        return publish(SaveGameEvent{.Source = "RunFreeTimerReward 3"});
    }
    last = now - SecondsToTicks(cycle);
    if (launched > 0) publish(SaveGameEvent{.Source = "RunFreeTimerReward 1"});
}

int SpawnerController::LaunchFreeWorkers(int due) {
    const FreeTimerReward& free = _settings.FreeTimerReward;
    for (int launched = 0; launched < due; ++launched) {
        const auto cell = CanSpawnBox();
        if (!cell) return launched;
        const auto& reward = free.Reward->RewardHolder.RewardData;
        for (const auto& results : _rewardGrantingService->GetRewardResults(reward, *cell, {}, true))
            PublishReward(*results, free.rewardBoxType, false, false);
    }
    return due;
}

// While no box may come, the timer stays at its beginning.
void SpawnerController::RunBonusReward(int64_t now) {
    const auto cell = CanSpawnBonusBox(UseBonusBoxCatchupRule());
    if (!cell || _lastBonusRewardGiven == 0) _lastBonusRewardGiven = now;
    if (!cell || TicksToSeconds(now - _lastBonusRewardGiven) <= _settings.BonusTimerRewards.SpawnTimer) return;
    _lastBonusRewardGiven = now;
    publish(SpawnBoxEvent{.Pos = *cell, .RewardType = RewardTypes::Bonus, .RewardBoxType = RewardBoxTypes::BonusBox});
    publish(SaveGameEvent{.Source = "RunBonusReward"});
}

bool SpawnerController::UseBonusBoxCatchupRule() const {
    const int lowest = _mergeHandler->GetLowestActiveWorkerLevelIndex();
    if (lowest >= _workerFactory->CurrentSpawnerLevelIndex() - CatchupDistance) return false;
    const bool isPetAmongThem =
        _petWumbleFactory->IsPetWumbleActive() && _petWumbleFactory->GetLowestActiveWorkerLevelIndex() == lowest;
    return _workerFactory->GetTotalActiveWorkersAtIndex(lowest) + isPetAmongThem == 1;
}

void SpawnerController::TimeSkip(double seconds) {
    if (!_stateData) return;
    const auto putBack = [&](SystemUnlockingTypes system, int64_t& start) {
        if (!_systemUnlockingService->CheckIsUnlocked(system)) return;
        start = (start == 0 ? _timeService->NowTicks() : start) - SecondsToTicks(seconds);
    };
    putBack(SystemUnlockingTypes::FreeTimedWorkers, _stateData->FreeTimedSpawnerData.LastTimeSpawnedTicks);
    putBack(SystemUnlockingTypes::BonusBoxes, _lastBonusRewardGiven);
}

float SpawnerController::GetSecondsTillSpawnAreaCompletelyFull() const {
    if (!_stateData || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers)) return 0;
    const int free = _grid->MaxBaseOccupiedLimit() - _grid->TotalBaseOccupiedSlots();
    if (free <= 0) return 0;
    const double cycle = GetTimerCycleInSeconds();
    const double left =
        cycle - TicksToSeconds(_timeService->NowTicks() - _stateData->FreeTimedSpawnerData.LastTimeSpawnedTicks);
    return float(std::max((left > 0 ? left : cycle) + cycle * (free - 1), 0.0));
}

void SpawnerController::UpdateSpawnerLevel() {
    ISpawnerView* view = _spawnerFactory->SpawnerUI();
    if (!view) return;
    const int modifier = _settings.FreeTimerReward.Reward->RewardHolder.GetRewardType<RewardWorker>()->WorkerModifier;
    view->SetLevel(std::max(_workerFactory->CurrentSpawnerLevelIndex() + modifier + 1, 1));
}

void SpawnerController::CheckFreeSpawnerUIActive() {
    if (ISpawnerView* view = _spawnerFactory->SpawnerUI())
        view->SetVisible(_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers));
}

static void ReportCrateCurrency(const RewardResults& results) {
    const auto report = [](CurrencyTypes currency, double amount) {
        publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromCrate,
                                         .ProductDetails = {.ProductRef = CurrencyAmounts(currency, amount)}});
    };
    if (const auto* gold = dynamic_cast<const CurrencyRewardInSecondsResults*>(&results))
        report(CurrencyTypes::Gold, gold->GoldEarned);
    else if (const auto* plain = dynamic_cast<const RewardCurrency*>(results.RewardGiven.get()))
        report(plain->CurrencyType, plain->Amount);
    else if (const auto* scaled = dynamic_cast<const CurrencyRewardWithStageScalingResults*>(&results))
        report(results.GetRewardType<RewardCurrencyWithStageScaling>()->CurrencyType, scaled->CurrencyEarned);
}

void SpawnerController::PublishReward(RewardResults& results, RewardBoxTypes boxType, bool isLimitedReward,
                                      bool holdReward) {
    if (!_stateData->SpawnLimitResetTimeTicks) {
        _stateData->SpawnLimitResetTimeTicks =
            _timeService->NowTicks() + SecondsToTicks(_settings.BonusTimerRewards.LimitedSpawnCooldown);
    }
    if (isLimitedReward) CountLimitedReward(results);
    ReportCrateCurrency(results);
    _rewardGrantingService->PublishReward(results, {.boxType = boxType, .holdReward = holdReward});
}

// Who has had all that videos give counts as a buyer for a while.
void SpawnerController::CountLimitedReward(const RewardResults& results) {
    const std::string id = _settings.GetRewardID(results.RewardGiven.get());
    if (!id.empty()) ++_stateData->LimitedSpawnedQuantity[id];
    for (const BonusBoxRewardType& pool : _settings.BonusTimerRewards.AllBonusBoxRewards) {
        if (pool.BoxRewardType != BonusBoxRewardTypes::AdWatch) continue;
        for (const BonusTimerReward& entry : pool.AllLimitedRewards) {
            if (entry.HasQuantityRemaining(*_stateData)) return;
        }
    }
    if (!_stateData->SegmentResetTime) StartPurchaserSegment();
}

void SpawnerController::StartPurchaserSegment() {
    if (!_stateData) return;
    const double hours = _settings.BonusTimerRewards.PurchaserSegmentDurationHours;
    _stateData->SegmentResetTime = _timeService->NowTicks() + SecondsToTicks(hours * 3600);
    PostProcessCohortingProfiles();
}

void SpawnerController::PostProcessCohortingProfiles() {
    if (_stateData->SegmentResetTime)
        CohortingService::AddStaticCohort(BuyersCohort);
    else
        CohortingService::RemoveStaticCohort(BuyersCohort);
}

void SpawnerController::IncrementGemPurchase() { ++_stateData->TotalGemBoxBoughtPerCheckpoint; }

void SpawnerController::ResolveAdWatchPopup() {
    _lastBonusRewardGiven = _timeService->NowTicks();
    _activeAdWatchGridPos.reset();
    publish(SaveGameEvent{.Source = "ResolveAdWatchPopup"});
}
