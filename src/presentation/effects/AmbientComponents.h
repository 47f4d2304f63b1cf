#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class Animator;
class ModelView;
class ParticleSystem;

// Blows gusts of wind through a grove, and makes its trees sway. Starts no new cycle while the game is idle.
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

// Plays the particle systems on its object and its children, except while the game is idle.
class Weather : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override { _fall = {}; }

private:
    Task<> Fall();
    Task<> _fall;
};

// Poses a model according to how fast its fill level changes. Used to tilt the crest of the soda wave.
class WaveAccelerationController : public Component {
public:
    float CurrentVelocity() const { return velocity; }
    float CurrentFillLine() const { return fillLine; }

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;

    // Names of animation clips that pose the model. The fill level and the velocity are used as times in these clips.
    std::string fillLineProperty = "_FillLine", velocityProperty = "_WaveVelocity";
    AssetReferenceMaterial material;
    float fillLine = 0, velocity = 0, velocitySmoothing = 10;

private:
    float _lastValue = 0;
    Ref<ModelView> _renderer;
};

// Plays two wave animations in sync. Starts no new cycle while the game is idle.
class WaveSequencer : public Component {
protected:
    void Start() override { Begin(); }
    void Update() override;

    Ref<Animator> _animator1, _animator2;
    float _interval = 5, _subInterval = 2;  // time between the starts of two waves, and duration of a wave, in seconds
    Ref<ModelView> _renderer1, _renderer2;

private:
    void Begin();
    void Trigger(const char* name);

    float _currentIntervalTimer = 0;
    bool _idleTriggeredThisInterval = false;
};
