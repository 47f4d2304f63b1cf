#include "analytics/parameters/NodeParameters.h"

#include <cmath>

#include "analytics/parameters/AnalyticText.h"
#include "core/application/InjectFromLevel.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/text/DateText.h"
#include "core/util/Numbers.h"
#include "level/obstacles/ObstacleFactory.h"

// Returns the cells' coordinates on one axis: "4", or "{2,3}" for several cells.
static std::string CoordinatesOf(const std::vector<GridVector>& cells, int GridVector::* axis) {
    std::string text;
    for (const GridVector& cell : cells) text += (text.empty() ? "" : ",") + std::to_string(cell.*axis);
    return cells.size() == 1 ? text : "{" + text + "}";
}

NodeParameters::NodeParameters(const ObstacleInstance* obstacle, DateTime now)
    : actionTimestamp(ToUnixTimeStampString(now)) {
    if (!obstacle) return;
    const ObstacleGridObject& data = obstacle->ObstacleLevelData;
    const Saved<ObstacleData>& state = obstacle->StateData();
    double secondsAttacked = state ? state->TotalTimeAttacking : 0;
    if (obstacle->IsBeingAttacked()) secondsAttacked += (now - DateTime(state->TimeOfAttackStartTicks)).TotalSeconds();

    xLoc = CoordinatesOf(obstacle->OccupyingGridPositions(), &GridVector::x);
    yLoc = CoordinatesOf(obstacle->OccupyingGridPositions(), &GridVector::z);
    name = obstacle->Name;
    obstacleLv = data.LevelIndex + 1;
    id = format("{}GridObject {{{},{}}}", enumName(data.Kind()), data.IdPos.x, data.IdPos.z);
    totalHealth = FourDecimals(obstacle->MaxHealth);
    totalSplashed = FourDecimals(state ? state->Analytic_TotalSplashDMGReceived : 0);
    healthRemainingAtEvent = FourDecimals(obstacle->HealthLeft());
    timeActive = Truncate<int64_t>(std::ceil(secondsAttacked));
    rewardValue = 1;
    rewardType = obstacle->IsBasic() ? "roll" : enumName(obstacle->RewardType);
}

NodeParameters NodeParameters::At(std::optional<GridVector> cell, DateTime now) {
    const InjectFromLevel<ObstacleFactory> obstacles;
    return {cell && obstacles ? obstacles->TryGetAtPositionIncludingDestroyedObstacles(*cell) : nullptr, now};
}
