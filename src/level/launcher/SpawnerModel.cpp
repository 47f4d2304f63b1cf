#include "level/launcher/SpawnerModel.h"

#include "engine/scene/prefab.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(SpawnerModel, spawnerUITracker)

void SpawnerModel::Init(WorldUITrackingFactory* views) {
    if (views && spawnerUITracker)
        _spawnerView = views->CreateWorldUITracking<ISpawnerView>(spawnerUITracker.get(), TrackedState::Static);
}

void SpawnerModel::SetVisualModel(DynamicMonoManager* visual) {
    if (visual) _animatorTriggerController.Init(visual->GetReference<Animator>());
}

void SpawnerModel::PlayShootAnimation(bool reset) {
    _animatorTriggerController.TriggerAnimation(reset ? NameHash("Idle") : NameHash("Shoot"));
}
