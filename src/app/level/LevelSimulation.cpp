#include "app/level/LevelSimulation.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/DurationText.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorController.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerController.h"
#include "level/workers/WorkerFactory.h"

CONTENT(LevelSimulatorSettings, PlayLevelIndex, PlayFullGame, MergeWorkers, MaxSecondsToSaveForWorkerPerBuilding,
        PreviousBuildingsToLevelIfMilestone)

double LevelSimulatorSettings::GetMaxSecondsToSaveForWorkerPerBuilding(int buildings) const {
    const auto& seconds = MaxSecondsToSaveForWorkerPerBuilding;
    return seconds.empty() ? 0 : seconds[size_t(std::clamp(buildings, 0, int(seconds.size()) - 1))];
}

bool LevelSimulation::OnLastGateOpened() {
    _isComplete = true;
    return !_isAutomated || SimulationGoesOn();
}

bool LevelSimulation::SimulationGoesOn() const {
    return _configService->GetGlobalConfig<LevelSimulatorSettings>().PlayFullGame &&
           !_configService->NeedDynamicConfig<LevelLayoutSet>().IsLastLevel(_playerDataService->CurrentMainLevelId());
}

// The rest of the start may wait for popups, which nobody closes.
Task<> LevelSimulation::InitSim() {
    co_await until([this] { return _isReady; });
}

void LevelSimulation::SetAutomated(bool automated) {
    _isAutomated = automated;
    _workerController->SetAutomated(automated);
}

void LevelSimulation::MakeSimulatedActions() {
    const auto& settings = _configService->GetGlobalConfig<LevelSimulatorSettings>();
    publish(GlobalActivationEvent());
    const double cost = _workerFactory->GetNextWorkerCost();
    const double missing = cost - _playerDataService->GetCurrency(CurrencyTypes::Gold);
    const double seconds = missing / _incomeGeneratorFactory->CurrentTotalIncomePerSecond();
    if (missing <= 0 && _levelGridState->TryGetAvailableSpawnLocation()) {
        _playerDataService->Purchase(CurrencyTypes::Gold, cost,
                                     callback([cost] { publish(PurchaseWorkerEvent{.CostForPurchase = cost}); }));
    } else if (seconds > settings.GetMaxSecondsToSaveForWorkerPerBuilding(
                             _incomeGeneratorFactory->GetNumUnlockedIncomeGenerators())) {
        _incomeGeneratorController->AutoUpgradeIncomeGenerators(settings.PreviousBuildingsToLevelIfMilestone);
    }
    if (!settings.MergeWorkers) return;
    _boxFactory->TryReleaseAllWorkers();
    _workerController->AutoMergeWorkers();
}

std::string LevelSimulation::GetSimTimoutString() const {
    return format("Level {} simulation timed out!", _playerDataService->CurrentMainLevelId());
}

std::string LevelSimulation::GetSimCompleteWithTimeString(int64_t ticks) const {
    return format("Level {} completed! Total play time: {}", _playerDataService->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}

std::string LevelSimulation::GetSimCompleteWithRealtimeString(int64_t ticks) const {
    return format("Level {} realtime simulation time: {}", _playerDataService->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}
