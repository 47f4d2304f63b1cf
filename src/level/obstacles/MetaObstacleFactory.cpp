#include "level/obstacles/MetaObstacleFactory.h"

#include <algorithm>

#include "collections/api/MetaWumbleMessages.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/ObstacleSetData.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/LevelMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/MetaObstacleModel.h"

MetaObstacleFactory::MetaObstacleFactory() {
    on([this](const GetSaveDataEvent& sections) { _stateData = sections.GetSaveData<MetaObstacleSaveData>(); });
    on([this](const LevelLoadedEvent&) { OnLevelLoaded(); });
    on([this](const ActivationFromUiEvent& activation) {
        const auto found = std::ranges::find(_metaObstacles, activation.ObjectIdPos, &MetaObstacleInstance::IdPos);
        if (found != _metaObstacles.end()) Remove(*found);
    });
    on([this](const SyrupCurrencyUpdatedEvent&) { UpdateAllMetaObstacles(); });
    on([this](const MetaWumblesUpdatedEvent&) { UpdateAllMetaObstacles(); });
    on([this](const MoveAllBoxesToNextCheckPointEvent&) { UpdateAllMetaObstacles(); });
    on([this](const ObstacleDestroyedEvent&) { UpdateAllMetaObstacles(); });
}

void MetaObstacleFactory::CreateInstance(const MetaObstacleGridObject& record, SceneObject* object,
                                         const std::string& visualAddress) {
    MetaObstacleModel* model = object ? object->get<MetaObstacleModel>() : nullptr;
    if (model) model->SpawnVisualElement(record.IdPos, visualAddress);
    _metaObstacles.push_back({record, model});
}

const MetaObstacleInstance* MetaObstacleFactory::TryGetMetaObstacle(GridVector cell) const {
    const auto found = std::ranges::find(_metaObstacles, cell, &MetaObstacleInstance::IdPos);
    return found == _metaObstacles.end() ? nullptr : &*found;
}

bool MetaObstacleFactory::CanAccessMetaObstacle(GridVector cell) const {
    return _gridStateInfoProvider->IsGridPositionAccessible(cell);
}

bool MetaObstacleFactory::IsObstacleActive(GridVector cell) const {
    return _targetInfoProvider->IsObstacleActive(cell);
}

const MetaObstacleInstance* MetaObstacleFactory::GetAccessibleObstacleVector() const {
    for (const MetaObstacleInstance& obstacle : _metaObstacles) {
        if (!obstacle.IsRemoved && CanAccessMetaObstacle(obstacle.IdPos())) return &obstacle;
    }
    return nullptr;
}

void MetaObstacleFactory::OnLevelLoaded() {
    for (MetaObstacleInstance& obstacle : _metaObstacles) {
        if (!IsObstacleActive(obstacle.IdPos()) || (_stateData && _stateData->IsActivated(obstacle.IdPos())))
            Remove(obstacle);
    }
    _isLevelLoaded = true;
    UpdateAllMetaObstacles();
}

void MetaObstacleFactory::Remove(MetaObstacleInstance& obstacle) {
    obstacle.IsRemoved = true;
    if (_stateData) _stateData->AddActivatedMetaObstacle(obstacle.IdPos());
    _targetInfoProvider->DestroyObstacle(obstacle.IdPos());
    if (obstacle.Model) {
        obstacle.Model->Return();
        obstacle.Model->object().setActive(false);
    }
    publish(SaveGameEvent());
}

void MetaObstacleFactory::UpdateAllMetaObstacles() {
    if (!_isLevelLoaded) return;
    for (const MetaObstacleInstance& obstacle : _metaObstacles) {
        if (obstacle.Model) obstacle.Model->UpdateVisual(obstacle);
    }
}
