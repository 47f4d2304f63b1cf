#pragma once
#include "engine/base/scope.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/ObstacleGridObject.h"

class ConfigService;
class DynamicMonoManager;
class SceneObject;
struct AssetReference;
struct LevelLayoutSettings;

// Spawns the scene objects for a level's layout.
class LevelObjectFactory : public LivingObject {
public:
    LevelObjectFactory();

    // Spawns an object in a container, scaled to the cells that it covers, and publishes a GridObjectChangedEvent of
    // type `changeType`.
    SceneObject& SpawnGridObject(const GridObject& gridObject, SceneObject& container, const AssetReference& prefab,
                                 GridObjectChangedEvent::Type changeType);
    SceneObject& SpawnBarrier(const GridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const ObstacleGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const IncomeGeneratorGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const GateGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const MetaObstacleGridObject& gridObject, SceneObject& container);

    // Spawns an object's visuals and attaches them. The visuals keep their own size even if the object is scaled.
    // Returns null if the visuals cannot be spawned.
    DynamicMonoManager* SpawnVisualElement(SceneObject& container, const std::string& visualElement);

private:
    Inject<ConfigService> _configService;
    Inject<Scope> _scope;
    const LevelLayoutSettings& _levelLayoutSettings;
};
