#include "core/save/data/ObstacleSetData.h"

#include <algorithm>

Saved<ObstacleData> ObstacleSetData::AddObstacle(double health, GridVector idPos) {
    for (const auto& obstacle : ObstacleDataList) {
        if (obstacle->IdPos == idPos) return obstacle;
    }
    return ObstacleDataList.emplace_back(ObstacleData{.HealthLeft = health, .IdPos = idPos});
}

static void addOnce(std::vector<GridVector>& cells, GridVector cell) {
    if (std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
}

void GateData::AddActivatedGate(GridVector gateGridPos) { addOnce(AllActivatedGates, gateGridPos); }
void MetaObstacleSaveData::AddActivatedMetaObstacle(GridVector gridPos) { addOnce(AllActivatedMetaObstacles, gridPos); }

bool MetaObstacleSaveData::IsActivated(GridVector gridPos) const {
    return std::ranges::find(AllActivatedMetaObstacles, gridPos) != AllActivatedMetaObstacles.end();
}
