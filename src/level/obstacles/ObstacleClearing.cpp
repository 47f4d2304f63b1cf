#include <algorithm>
#include <tuple>

#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "level/obstacles/ObstacleFactory.h"

// How testers get on in a level.

static bool covers(const ObstacleInstance* obstacle, const std::type_info& type) {
    return typeid(obstacle->ObstacleLevelData) == type;
}

void ObstacleFactory::ClearLastGate() {
    ObstacleInstance* last = nullptr;
    for (ObstacleInstance* obstacle : _remaining) {
        if (!covers(obstacle, typeid(GateGridObject))) continue;
        if (!last || obstacle->IdPos().z > last->IdPos().z) last = obstacle;
    }
    if (last) last->SetHealthLeft(0);
}

Task<> ObstacleFactory::ClearAllObstacles(const std::type_info* type, const char* name, bool onlyToNextCheckpoint) {
    std::vector<GridVector> targets;
    int nextGate = INT32_MAX;
    for (const ObstacleInstance* obstacle : _remaining) {
        if (covers(obstacle, *type)) targets.push_back(obstacle->IdPos());
        if (covers(obstacle, typeid(GateGridObject))) nextGate = std::min(nextGate, obstacle->IdPos().z);
    }
    std::ranges::sort(targets, {}, [](GridVector cell) { return std::tuple(cell.z, cell.x); });
    for (const GridVector cell : targets) {
        ObstacleInstance* obstacle = TryGetAtPosition(cell);  // workers may have been faster
        if (obstacle && (!onlyToNextCheckpoint || cell.z < nextGate)) {
            obstacle->SetHealthLeft(0);
            logInfo("ClearAllObstacles - Clearing obstacle of type {}", name);
        }
        co_await seconds(0.002);
    }
    publish(SaveGameEvent());
}
