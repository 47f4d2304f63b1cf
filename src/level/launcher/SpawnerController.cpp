#include "level/launcher/SpawnerController.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/SpawnerData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/util/Numbers.h"
#include "level/api/LevelViews.h"
#include "level/api/WorkerMessages.h"
#include "level/gates/CheckPointStatService.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/granting/IRewardGrantingService.h"

SpawnerController::SpawnerController() : _settings(_configService->NeedDynamicConfig<SpawnerSettings>()) {
    on([this](const SystemsUpdatedEvent&) { CheckFreeSpawnerUIActive(); });
    on([this](const TriggerTimeSkipEvent& skip) { TimeSkip(skip.SecondsToSkip); });
    on([this](const GetSaveDataEvent& sections) { _stateData = sections.GetSaveData<SpawnerData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    on([this](const WorkerCountChangedEvent&) { UpdateSpawnerLevel(); });
    on([this](const StatsUpdatedEvent&) { UpdateSpawnerLevel(); });
    on([this](const CardsUpdatedEvent&) { UpdateSpawnerLevel(); });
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

std::optional<GridVector> SpawnerController::CanSpawnBox(bool ignoreLimit, int skipCount) const {
    if (IsLocked()) return {};
    std::vector<GridVector> promised;
    if (_promisedCell) promised.push_back(*_promisedCell);
    return _grid->TryGetAvailableSpawnLocation(promised, ignoreLimit, skipCount);
}

float SpawnerController::GetTimerCycleInSeconds() const {
    const float gates = float(_checkPointStatService->ModifyValue(
        CheckPointStatTypes::CheckPointWorkerSpawnTimeReduction, _settings.FreeTimerReward.TimedSecondsPerCycle));
    const double treats = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxWorkerSpawnTimeReduction, gates);
    return float(treats - _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerSpawnTimeReduction).value_or(0));
}

// If there is no room, one worker stays pending until there is. Any others that were due are lost.
void SpawnerController::Tick() {
    if (IsLocked() || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers)) return;
    const int64_t now = _timeService->NowTicks();
    int64_t& last = _stateData->FreeTimedSpawnerData.LastTimeSpawnedTicks;
    if (last == 0) last = now;
    const double cycle = GetTimerCycleInSeconds(), elapsed = TicksToSeconds(now - last);
    const int due = cycle > 0 ? Truncate<int>(elapsed / cycle) : 0;
    const int launched = LaunchWorkers(due);
    if (due > 0) last = now - SecondsToTicks(launched == due ? elapsed - cycle * due : cycle);
    if (ISpawnerView* view = _spawnerFactory->SpawnerUI()) {
        const double left = cycle - TicksToSeconds(now - last);
        view->SetFill(cycle > 0 ? float(1 - left / cycle) : 0, float(left));
    }
    if (launched > 0)
        publish(SaveGameEvent{.Source = launched == due ? "RunFreeTimerReward 3" : "RunFreeTimerReward 1"});
}

int SpawnerController::LaunchWorkers(int due) {
    const FreeTimerReward& free = _settings.FreeTimerReward;
    for (int launched = 0; launched < due; ++launched) {
        const auto cell = CanSpawnBox();
        if (!cell) return launched;
        _limits->BeginWindow();
        const auto& reward = free.Reward->RewardHolder.RewardData;
        for (const auto& results :
             _rewardGrantingService->GetRewardResults(reward, {.gridVector = *cell, .allowScaling = true}))
            _rewardGrantingService->PublishReward(*results, {.boxType = free.rewardBoxType});
    }
    return due;
}

void SpawnerController::TimeSkip(double seconds) {
    if (!_stateData || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::FreeTimedWorkers)) return;
    int64_t& last = _stateData->FreeTimedSpawnerData.LastTimeSpawnedTicks;
    last = (last == 0 ? _timeService->NowTicks() : last) - SecondsToTicks(seconds);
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
    ISpawnerView* view = _spawnerFactory->SpawnerUI();
    if (!view) return;
    const auto launcher = SystemUnlockingTypes::FreeTimedWorkers;
    const int unlockLevel =
        _systemUnlockingService->CheckIsUnlocked(launcher) ? 0 : _systemUnlockingService->GetUnlockLevel(launcher);
    view->SetVisible(unlockLevel >= 0);
    view->SetUnlockLevel(unlockLevel);
}
