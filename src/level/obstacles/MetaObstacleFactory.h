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

// The magic obstacles of the level. Nobody can dig at one: it goes when the player activates its Wumble there, and then
// pays and frees its cell like any other. This keeps their buttons up to date, and removes them.
class MetaObstacleFactory : public Living {
public:
    MetaObstacleFactory();

    void CreateInstance(const MetaObstacleGridObject& record, SceneObject* object, const std::string& visualAddress);

    const std::deque<MetaObstacleInstance>& MetaObstacles() const { return _metaObstacles; }  // also removed ones
    const MetaObstacleInstance* TryGetMetaObstacle(GridVector cell) const;
    bool CanAccessMetaObstacle(GridVector cell) const;
    bool IsObstacleActive(GridVector cell) const;
    // Of those that still stand; null for none.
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
