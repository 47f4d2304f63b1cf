#include "level/workers/WorkerSettings.h"

#include <cmath>

CONTENT(WorkerSettings, StartingCost, SubsequentCostCoefficient, SpawnsPerSpawnerLevel, LevelsUntilLeftBehind,
        workerDpsDefinitions)
CONTENT(GlobalWorkerSettings, ModelPrefab, DragLerpSpeed, LerpAnimationDuration, WorkerSleepAnimationIdleInterval)

void WorkerSettings::Loaded(const Json& json, FieldReader& reader) {
    if (workerDpsDefinitions.MaxLevel() == 0)
        reader.error(json, "workerDpsDefinitions is empty: nobody does any damage");
    if (SpawnsPerSpawnerLevel > 0) return;
    reader.error(json, "SpawnsPerSpawnerLevel must be at least 1");
    SpawnsPerSpawnerLevel = 1;
}

double WorkerSettings::GetCostForWorkerNum(int currentWorkerCount) const {
    return StartingCost * std::pow(SubsequentCostCoefficient, currentWorkerCount);
}
