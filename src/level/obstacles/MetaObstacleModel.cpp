#include "level/obstacles/MetaObstacleModel.h"

#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/prefab.h"
#include "level/layout/LevelObjectFactory.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(MetaObstacleModel, metaObstacleUITracker)

void MetaObstacleModel::SpawnVisualElement(GridVector idPos, const std::string& visualAddress) {
    _pos = idPos;
    if (visualAddress.empty()) return;
    _worldUITrackingFactory = object().scope().find<WorldUITrackingFactory>();
    if (_worldUITrackingFactory && metaObstacleUITracker) {
        _view = _worldUITrackingFactory->CreateWorldUITracking<IMetaObstacleView>(metaObstacleUITracker.get(),
                                                                                  TrackedState::Static);
        if (_view) _view->SetUIVisuals(callback(&MetaObstacleModel::PressFloatingView));
    }
    _visualModel =
        PooledInstance(object().scope().get<LevelObjectFactory>().SpawnVisualElement(object(), visualAddress));
}

void MetaObstacleModel::UpdateVisual(const MetaObstacleInstance& obstacle) {
    if (_view) _view->UpdateVisuals(obstacle);
}

void MetaObstacleModel::Return() {
    _visualModel = {};
    if (_view && _worldUITrackingFactory) _worldUITrackingFactory->ReturnWorldUI(_view->RectTransform());
    _view = {};
}

void MetaObstacleModel::PressFloatingView() { publish(UIShowMagicObstaclePopupEvent{_pos}); }
