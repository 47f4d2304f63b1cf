#pragma once
#include "engine/base/scope.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/ObstacleGridObject.h"

class ConfigService;
class DynamicMonoManager;
class SceneObject;
struct AssetReference;
struct LevelLayoutSettings;

// Makes the scene objects of the things that a layout lists.
class LevelObjectFactory : public LivingObject {
public:
    LevelObjectFactory();

    // Makes an object in a container, as large as the cells that it covers, and tells the grid of it.
    SceneObject& SpawnGridObject(const GridObject& gridObject, SceneObject& container, const AssetReference& prefab,
                                 GridObjectChangedEvent::Type changeType);
    SceneObject& SpawnBarrier(const GridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const ObstacleGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const IncomeGeneratorGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const GateGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const MetaObstacleGridObject& gridObject, SceneObject& container);

    // Spawns the look of an object. The look keeps its own size, even if the object is scaled. Returns null if there is
    // nothing at this address.
    DynamicMonoManager* SpawnVisualElement(SceneObject& container, const std::string& visualElement);

private:
    Inject<ConfigService> _configService;
    Inject<Scope> _scope;
    const LevelLayoutSettings& _levelLayoutSettings;
};
