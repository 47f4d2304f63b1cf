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
    Ref<DerizurodoruObstacleModel> Model;  // may be missing
    DateTime StartTime;
    TimeSpan Duration;
};

// Puts blossoms on their obstacles, keeps their timers running, and answers taps on them. Nobody digs at an obstacle
// while it carries a blossom, and it breaks when the blossom is claimed.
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
