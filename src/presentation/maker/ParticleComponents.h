#pragma once
#include "engine/scene/scene.h"

class Animator;
class ParticleSystem;

// Small behaviours of particle effects, for templates to put beside a ParticleSystem.

// Keeps its object where a bone is.
class ParticleSystemConstraint : public Component {
protected:
    void Start() override;
    void Update() override;

    std::string boneName;
    Ref<SceneObject> rootBone;  // the bone is this one or one below
    bool debugLogs = false;

private:
    Ref<SceneObject> targetBone;
};

// Lets particles turn around now and then: they fly the other way, and their sprite looks there.
class ParticleFlipController : public Component {
protected:
    void Start() override;
    void Update() override;

    float minInterval = 1, maxInterval = 3;  // seconds

private:
    Ref<ParticleSystem> _particleSystem;
    float _timer = 0, _nextInterval = 0;
};

// Holds all particles at one angle.
class ParticleRotationController : public Component {
protected:
    void Awake() override;
    void LateUpdate() override;

    Ref<ParticleSystem> _particleSystem;  // that of the same object if none is given
    float _rotation = 0;
};

// Keeps its object upright, however what carries it turns.
class ParticleSystemRotationLock : public Component {
protected:
    void Update() override;
};

// Switches animators between their triggers "play" and "idle", as the particle system beside it plays or not.
class TriggerAnimationWithParticleSystem : public Component {
protected:
    void Start() override;
    void Update() override;

    std::vector<Ref<Animator>> fxAnimators;

private:
    void Switch(bool isPlaying);

    Ref<ParticleSystem> _pSystem;
    bool _hasPlayed = false;
};
