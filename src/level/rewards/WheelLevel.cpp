#include "level/rewards/WheelLevel.h"

#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

double WheelLevel::IncomePerSecond() const { return _incomeGenerators->CurrentTotalIncomePerSecond(); }
int WheelLevel::SpawnerLevelIndex() const { return _workerFactory->CurrentSpawnerLevelIndex(); }
int WheelLevel::LowestWorkerLevelIndex() const { return _allWorkers->GetLowestActiveWorkerLevelIndex(); }
int WheelLevel::NextWorkerId() const { return _workerFactory->GetNextFreeId(); }

std::optional<GridVector> WheelLevel::FreeSpawnCell() const { return _grid->TryGetAvailableSpawnLocation(); }
