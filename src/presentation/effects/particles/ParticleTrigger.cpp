#include "presentation/effects/particles/ParticleTrigger.h"

#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(ParticleTrigger, _assignedSystem)

ParticleSystem* ParticleTrigger::ActiveSystem() const {
    return _dynamicMonoManager ? _dynamicSystem.get() : _assignedSystem.get();
}

void ParticleTrigger::Play(bool forcePlay) {
    ParticleSystem* system = ActiveSystem();
    if (!system || (!forcePlay && system->playing())) return;
    if (_isPlaying) system->stop();
    _isPlaying = true;
    system->play();
}

void ParticleTrigger::Stop() {
    ParticleSystem* system = ActiveSystem();
    if (!_isPlaying || !system) return;
    _isPlaying = false;
    system->stop();
}

void ParticleTrigger::Kill() {
    ParticleSystem* system = ActiveSystem();
    if (!_isPlaying || !system) return;
    _isPlaying = false;
    system->clear();
}

void ParticleTrigger::SetDynamicParticle(DynamicMonoManager* effect) {
    const bool wasPlaying = _isPlaying;
    DestroyDynamicParticle();
    _dynamicMonoManager = effect;
    _dynamicSystem = effect ? effect->GetReference<ParticleSystem>() : nullptr;
    if (wasPlaying) Play();
}

void ParticleTrigger::DestroyDynamicParticle() {
    if (_dynamicSystem) {
        if (_isPlaying) _dynamicSystem->clear();
        _isPlaying = false;
    }
    AddressableFactory::ReturnPooledAsset(_dynamicMonoManager.get(), true);
    _dynamicMonoManager = {};
    _dynamicSystem = {};
}

float ParticleTrigger::GetDuration() const {
    const ParticleSystem* system = ActiveSystem();
    return system ? system->settings.duration : 0;
}
