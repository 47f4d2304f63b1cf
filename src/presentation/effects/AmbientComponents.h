#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class Animator;
class ModelView;
class ParticleSystem;

// Scenery that moves by itself, as long as the game does not rest. Values such as "_FillLine" are shapes of a model:
// clips whose time is the value.

// Wind in a tree house, which sways.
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

// Lets the particles below it fall.
class Weather : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override { _fall = {}; }

private:
    Task<> Fall();
    Task<> _fall;
};

// Makes waves in what fills a model: the faster the fill line changes, the higher they go.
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

// Two waves that rise and rest together.
class WaveSequencer : public Component {
protected:
    void Start() override { Begin(); }
    void Update() override;

    Ref<Animator> _animator1, _animator2;
    float _interval = 5, _subInterval = 2;  // seconds from one wave to the next, and until it rests
    Ref<ModelView> _renderer1, _renderer2;

private:
    void Begin();
    void Trigger(const char* name);

    float _currentIntervalTimer = 0;
    bool _idleTriggeredThisInterval = false;
};
