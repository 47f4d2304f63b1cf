#include <algorithm>
#include <tuple>

#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "level/obstacles/ObstacleFactory.h"

// The part of ObstacleFactory that lets testers skip ahead in a level by breaking obstacles instantly.

static ObstacleKinds kindOf(const ObstacleInstance* obstacle) { return obstacle->ObstacleLevelData.Kind(); }

void ObstacleFactory::ClearLastGate() {
    ObstacleInstance* last = nullptr;
    for (ObstacleInstance* obstacle : _remaining) {
        if (kindOf(obstacle) != ObstacleKinds::Gate) continue;
        if (!last || obstacle->IdPos().z > last->IdPos().z) last = obstacle;
    }
    if (last) last->SetHealthLeft(0);
}

Task<> ObstacleFactory::ClearAllObstacles(ObstacleKinds kind, bool onlyToNextCheckpoint) {
    std::vector<GridVector> targets;
    int nextGate = INT32_MAX;
    for (const ObstacleInstance* obstacle : _remaining) {
        if (kindOf(obstacle) == kind) targets.push_back(obstacle->IdPos());
        if (kindOf(obstacle) == ObstacleKinds::Gate) nextGate = std::min(nextGate, obstacle->IdPos().z);
    }
    std::ranges::sort(targets, {}, [](GridVector cell) { return std::tuple(cell.z, cell.x); });
    for (const GridVector cell : targets) {
        // null if the obstacle has broken since the list was built
        ObstacleInstance* obstacle = TryGetAtPosition(cell);
        if (obstacle && (!onlyToNextCheckpoint || cell.z < nextGate)) {
            obstacle->SetHealthLeft(0);
            logInfo("ClearAllObstacles - Clearing obstacle of type {}", enumName(kind));
        }
        co_await seconds(0.002);
    }
    publish(SaveGameEvent());
}
