#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"

// What stands in the way: obstacles and gates.

// Between two changes of the workers, the health falls evenly from the attack's start to the time of destruction.
struct ObstacleData {
    double HealthLeft = 0;
    GridVector IdPos;
    double HealthAtAttackStart = 0;
    int64_t TimeOfAttackStartTicks = 0;
    int64_t TimeOfDestroyTicks = 0;
    double TotalTimeAttacking = 0;
    bool HasGivenReward = false;
    double Analytic_TotalSplashDMGReceived = 0;
    FIELDS("H", HealthLeft, "P", IdPos, "HAS", HealthAtAttackStart, "TAS", TimeOfAttackStartTicks, "TOD",
           TimeOfDestroyTicks, "TTA", TotalTimeAttacking, "DS", HasGivenReward, "ATSR", Analytic_TotalSplashDMGReceived)
};

struct ObstacleSetData {
    Records<ObstacleData> ObstacleDataList;
    std::vector<GridVector> DestroyedObstacles;
    FIELDS("D", ObstacleDataList, "E", DestroyedObstacles)

    // The obstacle of that cell as it is; a new one where there is none.
    Saved<ObstacleData> AddObstacle(double health, GridVector idPos);
};

struct GateData {
    std::vector<GridVector> AllActivatedGates;  // each once
    FIELDS("A", AllActivatedGates)

    void AddActivatedGate(GridVector gateGridPos);
};

struct MetaObstacleSaveData {
    std::vector<GridVector> AllActivatedMetaObstacles;  // each once
    FIELDS("A", AllActivatedMetaObstacles)

    void AddActivatedMetaObstacle(GridVector gridPos);
    bool IsActivated(GridVector gridPos) const;
};
