#pragma once
#include <deque>

#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "level/api/ObstacleGridObject.h"

class IGridStateInfoProvider;
class ITargetInfoProvider;
class MetaObstacleModel;
class SceneObject;
struct MetaObstacleSaveData;

struct MetaObstacleInstance {
    const MetaObstacleGridObject& MetaObstacleGridData;
    Ref<MetaObstacleModel> Model;
    bool IsRemoved = false;

    GridVector IdPos() const { return MetaObstacleGridData.IdPos; }
    int RequiredWumbleLevel() const { return MetaObstacleGridData.LevelIndex + 1; }
};

// Manages the magic obstacles of the level. Workers cannot dig at them; the player clears them with a collected special
// worker (MetaWumble). Also updates the buttons that float over the obstacles.
class MetaObstacleFactory : public LivingObject {
public:
    MetaObstacleFactory();

    void CreateInstance(const MetaObstacleGridObject& record, SceneObject* object, const std::string& visualAddress);

    // Returns all magic obstacles, including those that have been removed.
    const std::deque<MetaObstacleInstance>& MetaObstacles() const { return _metaObstacles; }
    const MetaObstacleInstance* TryGetMetaObstacle(GridVector cell) const;
    bool CanAccessMetaObstacle(GridVector cell) const;
    bool IsObstacleActive(GridVector cell) const;
    // Returns a magic obstacle that can be reached now and has not been removed, or null.
    const MetaObstacleInstance* GetAccessibleObstacleVector() const;
    bool AnyObstacleAccessible() const { return GetAccessibleObstacleVector(); }

private:
    void OnLevelLoaded();
    void Remove(MetaObstacleInstance& obstacle);
    void UpdateAllMetaObstacles();

    Inject<ITargetInfoProvider> _targetInfoProvider;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    std::deque<MetaObstacleInstance> _metaObstacles;
    Saved<MetaObstacleSaveData> _stateData;
    bool _isLevelLoaded = false;
};
