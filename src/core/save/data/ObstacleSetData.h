#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"

// Save data of obstacles and gates.

// While the same workers attack an obstacle, its health falls linearly from the start of the attack to the time of
// destruction.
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

    // Returns the obstacle at this cell. If there is none yet, adds one with this health.
    Saved<ObstacleData> AddObstacle(double health, GridVector idPos);
};

struct GateData {
    std::vector<GridVector> AllActivatedGates;  // the cells of the opened gates, without duplicates
    FIELDS("A", AllActivatedGates)

    void AddActivatedGate(GridVector gateGridPos);
};

struct MetaObstacleSaveData {
    std::vector<GridVector> AllActivatedMetaObstacles;  // the cells of the activated obstacles, without duplicates
    FIELDS("A", AllActivatedMetaObstacles)

    void AddActivatedMetaObstacle(GridVector gridPos);
    bool IsActivated(GridVector gridPos) const;
};
