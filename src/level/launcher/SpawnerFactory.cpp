#include "level/launcher/SpawnerFactory.h"

#include "level/api/BoxMessages.h"
#include "level/launcher/SpawnerModel.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

void SpawnerFactory::InitSpawnerModel(SceneObject& launcher) {
    _model = launcher.get<SpawnerModel>();
    if (!_model) return;
    _model->Init(_scope->find<WorldUITrackingFactory>());
    on([this](const TriggerSpawnerAnimationEvent& trigger) {
        if (_model) _model->PlayShootAnimation(trigger.Reset);
    });
}

SpawnerModel* SpawnerFactory::Model() const { return _model.get(); }

ISpawnerView* SpawnerFactory::SpawnerUI() const { return _model ? _model->SpawnerUI() : nullptr; }
