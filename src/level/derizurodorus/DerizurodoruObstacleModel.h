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

// Shows the flower. It droops and pales as its time runs out, and glitters when it can be claimed.
class DerizurodoruObstacleVisual : public Component {
public:
    void Grow();
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);

protected:
    Ref<ModelView> _renderer;
    std::string _wiltShape;
    std::optional<Curve> _progressCurve;  // freshness by the share of time left; without a curve, the share itself
    Vec2 _lerpValues{1, 0};               // values of the shape: x when the time is over, y at the beginning
    Ref<SceneObject> _claimableParticleGroup;
    Ref<ParticleTrigger> _appearParticle;
};

// Shows a blossom on its obstacle: the flower, and the timer that is also its button.
class DerizurodoruObstacleModel : public DynamicMonoManager {
public:
    void SpawnVisualElement(const std::string& visualAddress, const Callback<>& onTapped, bool isNewSpawn);
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);
    void Return();  // Puts the flower and the timer back into their pools.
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
