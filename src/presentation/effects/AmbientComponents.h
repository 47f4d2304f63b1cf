#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class Animator;
class ModelView;
class ParticleSystem;

// These components move scenery. Most of them pause while the game rests. Values such as "_FillLine" set the pose of a
// model: each names a clip, and the value is the time in that clip.

// Lets gusts of wind blow through a grove, and its trees sway.
class ParticleTreehouseController : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override { _sequence = {}; }

    Ref<ParticleSystem> WindA, WindB;
    Ref<Animator> animator;
    float timeIntervalA = 5, timeIntervalB = 4, timeIntervalC = 2;  // seconds

private:
    Task<> Sequence();
    Task<> _sequence;
};

// Plays the particle systems below its object, except while the game rests.
class Weather : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override { _fall = {}; }

private:
    Task<> Fall();
    Task<> _fall;
};

// Makes waves in the filling of a model: the faster the fill line changes, the higher the waves go.
class WaveAccelerationController : public Component {
public:
    float CurrentVelocity() const { return velocity; }
    float CurrentFillLine() const { return fillLine; }

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;

    std::string fillLineProperty = "_FillLine", velocityProperty = "_WaveVelocity";
    AssetReferenceMaterial material;
    float fillLine = 0, velocity = 0, velocitySmoothing = 10;

private:
    float _lastValue = 0;
    Ref<ModelView> _renderer;
};

// Lets two waves rise and rest together.
class WaveSequencer : public Component {
protected:
    void Start() override { Begin(); }
    void Update() override;

    Ref<Animator> _animator1, _animator2;
    float _interval = 5, _subInterval = 2;  // seconds from a rise of the waves to the next one, and to their rest
    Ref<ModelView> _renderer1, _renderer2;

private:
    void Begin();
    void Trigger(const char* name);

    float _currentIntervalTimer = 0;
    bool _idleTriggeredThisInterval = false;
};
