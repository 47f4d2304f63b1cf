#include "presentation/effects/SplashDamageController.h"

#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "presentation/effects/DynamicQuad.h"

CONTENT(SplashDamageController, pairs, width, sequenceInterval, material, offsetA, offsetB, _visualDebugOn)

static ParticleSystem* effectAt(const SceneObject* point) {
    if (!point) return nullptr;
    for (SceneObject* child : point->children()) {
        if (child->name.starts_with("P_SplashDamageMagic")) return child->get<ParticleSystem>();
    }
    return nullptr;
}

void SplashDamageController::Start() {
    _dynamicQuad = &object().add<DynamicQuad>();
    _dynamicQuad->setEnabled(false);
}

void SplashDamageController::StartSplashDamage() {
    _currentIndex = -1;
    _timer = sequenceInterval;
    _isRunning = true;
}

void SplashDamageController::StopSplashDamage() {
    _isRunning = false;
    StopParticles();
    if (_dynamicQuad) _dynamicQuad->setEnabled(false);
}

void SplashDamageController::ClearJubblePairs() {
    pairs.clear();
    _currentIndex = -1;
}

void SplashDamageController::StopParticles() {
    for (const auto& system : {_previousParticleA, _previousParticleB}) {
        if (system) system->stop();
    }
}

void SplashDamageController::Update() {
    if (_visualDebugOn) {
        const std::string typed = Pointer::current().typed();
        if (typed.find('1') != std::string::npos) StartSplashDamage();
        if (typed.find('2') != std::string::npos) StopSplashDamage();
    }
    if (!_isRunning || pairs.empty()) return;
    _timer -= float(Game::current().frameTime());
    if (_timer > 0) return;
    _timer = sequenceInterval;
    StopParticles();
    _currentIndex = (_currentIndex + 1) % int(pairs.size());
    const JubbleTransformPair& pair = pairs[size_t(_currentIndex)];
    _dynamicQuad->SetPoints(pair.pointA.get(), pair.pointB.get());
    _dynamicQuad->SetWidth(width);
    _dynamicQuad->SetMaterial(material);
    _dynamicQuad->SetOffsets(offsetA, offsetB);
    _dynamicQuad->setEnabled(true);
    _previousParticleA = effectAt(pair.pointA.get());
    _previousParticleB = effectAt(pair.pointB.get());
    for (const auto& system : {_previousParticleA, _previousParticleB}) {
        if (system) system->play();
    }
}
