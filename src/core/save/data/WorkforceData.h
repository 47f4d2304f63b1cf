#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"

// Save data of what the player moves around the grid: workers, pets and bombs (Dare Diris).

struct WorkerData {
    bool Locked = false;  // still in its box
    int Id = 0;
    int LevelIndex = 0;
    GridVector Pos;
    std::optional<GridVector> TargetPos;  // the cell of the obstacle that the worker is digging
    int64_t LastWorkTimeTicks = 0;
    FIELDS("A", Locked, "I", Id, "L", LevelIndex, "P", Pos, "T", TargetPos, "W", LastWorkTimeTicks)

    void SetTargetPos(std::optional<GridVector> targetPos) { TargetPos = targetPos; }
};

struct PetWumbleData : WorkerData {
    bool IsActive = false;
    FIELDS(BASE(WorkerData), "PA", IsActive)
};

struct StoredWorkerData {
    int LevelIndex = 0;
    FIELDS("A", LevelIndex)
};

struct WorkforceData {
    int SpawnerLevelIndex = 0;
    int TotalWorkersSpawned = 0;
    Records<WorkerData> WorkerDataList;
    Records<PetWumbleData> PetWumbleDataList;
    std::vector<StoredWorkerData> StoredWorkerDataList;  // workers waiting for room in the level
    FIELDS("L", SpawnerLevelIndex, "T", TotalWorkersSpawned, "W", WorkerDataList, "P", PetWumbleDataList, "S",
           StoredWorkerDataList)

    Saved<WorkerData> AddWorker(int id, int levelIndex);
};

struct DareDiriData {
    bool Locked = false;  // still in its box
    int Id = 0;
    int LevelIndex = 0;
    GridVector Pos;
    int64_t TimeOfSpawnTicks = 0;
    DareDiriVariationTypes VariationType = DareDiriVariationTypes::Default;
    FIELDS("A", Locked, "I", Id, "L", LevelIndex, "P", Pos, "T", TimeOfSpawnTicks, "B", VariationType)
};

struct DareDirisMapData {
    Records<DareDiriData> DareDiriDataList;
    FIELDS("W", DareDiriDataList)

    Saved<DareDiriData> AddDareDiri(int id, int levelIndex, DareDiriVariationTypes variationType);
};
