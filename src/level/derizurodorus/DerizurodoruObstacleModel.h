#pragma once
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"
#include "engine/math/curve.h"
#include "presentation/assets/DynamicMonoManager.h"

class CreateWorldUITracker;
class IDerizurodoruObstacleView;
class ModelView;
class ParticleTrigger;
class WorldUITrackingFactory;

// The flower itself. It droops and pales as its time runs out, and glitters when it can be claimed.
class DerizurodoruObstacleVisual : public Component {
public:
    void Grow();
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);

protected:
    Ref<ModelView> _renderer;
    std::string _wiltShape;
    std::optional<Curve> _progressCurve;  // over the share of the time that is left; without one, that share
    Vec2 _lerpValues{1, 0};               // of the shape, at the end and at the beginning
    Ref<SceneObject> _claimableParticleGroup;
    Ref<ParticleTrigger> _appearParticle;
};

// Shows a blossom on its obstacle: the flower, and the timer that is also its button.
class DerizurodoruObstacleModel : public DynamicMonoManager {
public:
    void SpawnVisualElement(const std::string& visualAddress, const Callback<>& onTapped, bool isNewSpawn);
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);
    void Return();  // gives back what it has shown
    DynamicMonoManager* VisualModel() const { return _visualModel.get(); }

protected:
    Ref<CreateWorldUITracker> obstacleUITracker;

private:
    Inject<Scope> _scope;
    Inject<WorldUITrackingFactory> _worldUITrackingFactory;
    Ref<IDerizurodoruObstacleView> _obstacleView;
    Ref<DynamicMonoManager> _visualModel;
    Ref<DerizurodoruObstacleVisual> _blossomVisuals;
};
