#include "level/layout/LevelObjectFactory.h"

#include "core/config/ConfigService.h"
#include "engine/base/message.h"
#include "engine/scene/prefab.h"
#include "level/api/IGridModel.h"
#include "level/layout/LevelLayoutSettings.h"
#include "presentation/assets/AddressableFactory.h"

using Change = GridObjectChangedEvent::Type;

LevelObjectFactory::LevelObjectFactory()
    : _levelLayoutSettings(_configService->GetGlobalConfig<LevelLayoutSettings>()) {}

SceneObject& LevelObjectFactory::SpawnGridObject(const GridObject& gridObject, SceneObject& container,
                                                 const AssetReference& prefab, Change changeType) {
    SceneObject& object = spawn(prefab.Address, *_scope, &container);
    object.setActive(false);  // Keep the object inactive until it is in position.
    object.name = nameIn(prefab.Address);
    object.setLocalPosition(gridObject.GetObjectCenterGridPosition());
    object.setLocalScale({float(gridObject.Size.x), 1, float(gridObject.Size.z)});
    object.setActive(true);
    gridObject.RefreshGridPositionInfo();
    publish(GridObjectChangedEvent{changeType, gridObject.GetOccupyingGridPositions()});
    return object;
}

SceneObject& LevelObjectFactory::SpawnBarrier(const GridObject& gridObject, SceneObject& container) {
    return SpawnGridObject(gridObject, container, _levelLayoutSettings.GetBarrierInfo(), Change::Blocked);
}

SceneObject& LevelObjectFactory::SpawnGridObject(const ObstacleGridObject& gridObject, SceneObject& container) {
    return SpawnGridObject(gridObject, container, _levelLayoutSettings.GetObstacleInfo(gridObject.ObstacleVariation),
                           Change::Spawned);
}

SceneObject& LevelObjectFactory::SpawnGridObject(const IncomeGeneratorGridObject& gridObject, SceneObject& container) {
    return SpawnGridObject(gridObject, container,
                           _levelLayoutSettings.GetIncomeGeneratorInfo(gridObject.IncomeGeneratorVariation),
                           Change::Spawned);
}

SceneObject& LevelObjectFactory::SpawnGridObject(const GateGridObject& gridObject, SceneObject& container) {
    return SpawnGridObject(gridObject, container, _levelLayoutSettings.GetGateInfo(gridObject.GateVariation),
                           Change::Spawned);
}

SceneObject& LevelObjectFactory::SpawnGridObject(const MetaObstacleGridObject& gridObject, SceneObject& container) {
    return SpawnGridObject(gridObject, container, _levelLayoutSettings.GetMetaObstacleInfo(), Change::Spawned);
}

DynamicMonoManager* LevelObjectFactory::SpawnVisualElement(SceneObject& container, const std::string& visualElement) {
    const auto* model = container.get<IGridModel>();
    SceneObject* artParent = model ? model->ArtParent() : nullptr;
    DynamicMonoManager* visual = AddressableFactory::GetPooledAsset(visualElement, *_scope);
    if (!visual) return nullptr;
    visual->object().setParent(artParent ? artParent : &container);
    visual->object().setLocalPosition({});
    return visual;
}
