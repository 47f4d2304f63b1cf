#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "presentation/effects/Bones.h"

namespace {

// Makes its object follow the position of a bone.
class ParticleSystemConstraint : public Component {
protected:
    void Start() override;
    void Update() override;

    std::string boneName;
    Ref<SceneObject> rootBone;  // the bone is at or below this object
    bool debugLogs = false;

private:
    Ref<SceneObject> targetBone;
};

// Reverses the particles' horizontal drift at random intervals, and mirrors their sprites to match.
class ParticleFlipController : public Component {
protected:
    void Start() override;
    void Update() override;

    float minInterval = 1, maxInterval = 3;  // seconds

private:
    Ref<ParticleSystem> _particleSystem;
    float _timer = 0, _nextInterval = 0;
};

// Keeps all particles at a fixed angle.
class ParticleRotationController : public Component {
protected:
    void Awake() override;
    void LateUpdate() override;

    Ref<ParticleSystem> _particleSystem;  // defaults to the particle system on the same object
    float _rotation = 0;
};

// Locks its object's world rotation, even when its parent rotates.
class ParticleSystemRotationLock : public Component {
protected:
    void Update() override;
};

// Triggers "play" on its animators when the particle system on the same object starts, and "idle" when it stops.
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
}  // namespace

CONTENT(ParticleSystemConstraint, boneName, rootBone, debugLogs)
CONTENT(ParticleFlipController, minInterval, maxInterval)
CONTENT(ParticleRotationController, _particleSystem, _rotation)
CONTENT(ParticleSystemRotationLock)
CONTENT(TriggerAnimationWithParticleSystem, fxAnimators)

void ParticleSystemConstraint::Start() {
    if (!rootBone || boneName.empty()) {
        if (debugLogs) logWarning("Please assign the rootBone and boneName.");
        return;
    }
    targetBone = FindBone(*rootBone, boneName);
    if (!debugLogs) return;
    if (targetBone) {
        logInfo("Bone found: {}", boneName);
    } else {
        logWarning("Bone not found: {}", boneName);
    }
}

void ParticleSystemConstraint::Update() {
    if (targetBone) object().setPosition(targetBone->position());
}

void ParticleFlipController::Start() {
    _particleSystem = object().get<ParticleSystem>();
    _nextInterval = LooksRandom->Range(minInterval, maxInterval);
}

void ParticleFlipController::Update() {
    if (!_particleSystem) return;
    _timer += float(Game::current().frameTime());
    ParticleSettings& settings = _particleSystem->settings;
    if (_timer >= _nextInterval) {
        settings.velocity.x = -settings.velocity.x;
        _nextInterval = LooksRandom->Range(minInterval, maxInterval);
        _timer = 0;
    }
    settings.mirrored = settings.velocity.x < 0;
}

void ParticleRotationController::Awake() {
    if (!_particleSystem) _particleSystem = object().get<ParticleSystem>();
}

void ParticleRotationController::LateUpdate() {
    if (_particleSystem) _particleSystem->turn(_rotation);
}

void ParticleSystemRotationLock::Update() { object().setRotation({}); }

void TriggerAnimationWithParticleSystem::Start() {
    _pSystem = object().get<ParticleSystem>();
    if (_pSystem && _pSystem->playing()) Switch(true);
}

void TriggerAnimationWithParticleSystem::Update() {
    const bool isPlaying = _pSystem && _pSystem->playing();
    if (isPlaying == _hasPlayed) return;
    if (isPlaying) logInfo("SetAnimationStateTRUE");
    Switch(isPlaying);
}

void TriggerAnimationWithParticleSystem::Switch(bool isPlaying) {
    _hasPlayed = isPlaying;
    if (fxAnimators.empty())
        logWarning("[TriggerAnimationWithParticleSystem] is missing Animator reference ({})", object().path());
    for (const Ref<Animator>& animator : fxAnimators) {
        if (animator) animator->setTrigger(isPlaying ? "play" : "idle");
    }
}
