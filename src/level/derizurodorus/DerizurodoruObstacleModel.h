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

// The model of a blossom. It wilts as its time runs out, and sparkles when it can be claimed.
class DerizurodoruObstacleVisual : public Component {
public:
    void Grow();
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);

protected:
    Ref<ModelView> _renderer;
    std::string _wiltShape;
    std::optional<Curve> _progressCurve;  // maps the fraction of time left to freshness; linear if not set
    Vec2 _lerpValues{1, 0};               // blend value of the wilt shape: x when the time is up, y at the start
    Ref<SceneObject> _claimableParticleGroup;
    Ref<ParticleTrigger> _appearParticle;
};

// Shows a blossom on its obstacle, with a floating timer that is also a button.
class DerizurodoruObstacleModel : public DynamicMonoManager {
public:
    void SpawnVisualElement(const std::string& visualAddress, const Callback<>& onTapped, bool isNewSpawn);
    void RefreshTimeLeft(bool claimable, TimeSpan timeLeft, TimeSpan duration);
    void Return();  // Returns the blossom's visuals and its timer to their pools.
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
