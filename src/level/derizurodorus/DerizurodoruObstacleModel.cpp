#include "level/derizurodorus/DerizurodoruObstacleModel.h"

#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/LevelViews.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/worldui/CreateWorldUITracker.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(DerizurodoruObstacleVisual, _renderer, _wiltShape, _progressCurve, _lerpValues, _claimableParticleGroup,
        _appearParticle)
CONTENT(DerizurodoruObstacleModel, obstacleUITracker)

void DerizurodoruObstacleVisual::Grow() {
    object().get<Animator>()->play("Grow");
    _appearParticle->Play();
}

void DerizurodoruObstacleVisual::RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration) {
    const float left =
        duration.Ticks > 0 ? clamp(float(timeLeft.TotalSeconds() / duration.TotalSeconds()), 0.f, 1.f) : 0;
    const float fresh = _progressCurve ? _progressCurve->at(left) : left;
    _renderer->setShape(_wiltShape, _lerpValues.x + fresh * (_lerpValues.y - _lerpValues.x));
    _claimableParticleGroup->setActive(claimable);
    object().get<Animator>()->setBool("Claimable", claimable && left > 0);
}

void DerizurodoruObstacleModel::SpawnVisualElement(const std::string& visualAddress, const Callback<>& onTapped,
                                                   bool isNewSpawn) {
    if (visualAddress.empty()) return;
    _obstacleView = _worldUITrackingFactory->CreateWorldUITracking<IDerizurodoruObstacleView>(obstacleUITracker.get(),
                                                                                              TrackedState::Static);
    if (_obstacleView) _obstacleView->SetUIVisuals(onTapped);
    if (_obstacleView && isNewSpawn) _obstacleView->FirstTimeSpawnSequence();

    _visualModel = AddressableFactory::GetPooledAsset(visualAddress, *_scope, &object(), object().position());
    if (!_visualModel) return;
    _blossomVisuals = _visualModel->GetReference<DerizurodoruObstacleVisual>();
    if (!_blossomVisuals) {
        return logError(
            "[DerizurodoruObstacleModel] Unable to find the 'DerizurodoruObstacleVisual' on the loaded visual model "
            "'{}'",
            visualAddress);
    }
    if (isNewSpawn) _blossomVisuals->Grow();
}

void DerizurodoruObstacleModel::RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration) {
    if (_obstacleView) _obstacleView->RefreshTimeLeft(claimable, std::max<int64_t>(timeLeft.Ticks, 0), duration.Ticks);
    if (_blossomVisuals) _blossomVisuals->RefreshTimeLeft(claimable, timeLeft, duration);
}

void DerizurodoruObstacleModel::Return() {
    if (_visualModel) AddressableFactory::ReturnPooledAsset(_visualModel.get());
    if (_obstacleView) _worldUITrackingFactory->ReturnWorldUI(_obstacleView->RectTransform());
    _visualModel = {};
    _blossomVisuals = {};
    _obstacleView = {};
}
