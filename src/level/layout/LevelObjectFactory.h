#pragma once
#include "engine/base/scope.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/ObstacleGridObject.h"

class ConfigService;
class DynamicMonoManager;
class SceneObject;
struct AssetReference;
struct LevelLayoutSettings;

// Makes the scene objects of what a layout lists.
class LevelObjectFactory : public Living {
public:
    LevelObjectFactory();

    // Made from a template under a container, as large as the cells it covers, which the grid gets to know.
    SceneObject& SpawnGridObject(const GridObject& gridObject, SceneObject& container,
                                 const AssetReference& objectTemplate, GridObjectChangedEvent::Type changeType);
    SceneObject& SpawnBarrier(const GridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const ObstacleGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const IncomeGeneratorGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const GateGridObject& gridObject, SceneObject& container);
    SceneObject& SpawnGridObject(const MetaObstacleGridObject& gridObject, SceneObject& container);

    // The look of an object, in its own size whatever the object's; null if there is none at this address.
    DynamicMonoManager* SpawnVisualElement(SceneObject& container, const std::string& visualElement);

private:
    Inject<ConfigService> _configService;
    Inject<Scope> _scope;
    const LevelLayoutSettings& _levelLayoutSettings;
};
