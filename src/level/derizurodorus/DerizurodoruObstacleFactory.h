#pragma once
#include <map>

#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class ConfigService;
class Crew;
class DerizurodoruObstacleModel;
class DerizurodoruService;
class IGridStateInfoProvider;
class ITimeService;
class ObstacleFactory;
class ObstacleInstance;
struct DerizUrodoruVisual;
struct DerizurodoruRemovedEvent;
struct DerizurodoruRestartEvent;
struct ShowDerizurodoruEvent;

struct DerizurodoruObstacleInstance {
    Ref<DerizurodoruObstacleModel> Model;  // may be null
    DateTime StartTime;
    TimeSpan Duration;
};

// Shows blossoms on their obstacles, updates their timers and handles taps on them. Workers do not dig at an obstacle
// while it has a blossom. When the blossom is claimed, the obstacle breaks.
class DerizurodoruObstacleFactory : public LivingObject {
public:
    DerizurodoruObstacleFactory();
    const std::map<GridVector, DerizurodoruObstacleInstance>& SugarObstacles() const { return _sugarObstacles; }

private:
    void AddDerizUrodoru(const ShowDerizurodoruEvent& show);
    void RestartDerizurodoru(const DerizurodoruRestartEvent& restart);
    void RemoveDerizUrodoru(const DerizurodoruRemovedEvent& removed);
    void UpdateAllSugarObstacles();
    void OnObstacleTapped(GridVector cell);
    void Reserve(ObstacleInstance& obstacle, bool isReserved);
    void RetargetDiggersBeside(GridVector cell);
    const DerizUrodoruVisual& Look() const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IGridStateInfoProvider> _grid;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<Crew> _crew;
    std::map<GridVector, DerizurodoruObstacleInstance> _sugarObstacles;
};
