#include "level/rewards/LevelInfoForWheel.h"

#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"

double LevelInfoForWheel::IncomePerSecond() const { return _incomeGenerators->CurrentTotalIncomePerSecond(); }
int LevelInfoForWheel::SpawnerLevelIndex() const { return _workerFactory->CurrentSpawnerLevelIndex(); }
int LevelInfoForWheel::LowestWorkerLevelIndex() const { return _allWorkers->GetLowestActiveWorkerLevelIndex(); }
int LevelInfoForWheel::NextWorkerId() const { return _workerFactory->GetNextFreeId(); }

std::optional<GridVector> LevelInfoForWheel::FreeSpawnCell() const { return _grid->TryGetAvailableSpawnLocation(); }
