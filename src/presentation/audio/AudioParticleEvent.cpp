#include "presentation/audio/AudioParticleEvent.h"

#include "engine/base/scope.h"
#include "engine/particles/particle_system.h"
#include "presentation/audio/OneShotSoundPlayer.h"

CONTENT(AudioParticleEvent, "audioReference", _audioReference, "automaticStartDelay", _automaticStartDelay,
        "stopSoundWhenParticlesStop", _stopSoundWhenParticlesStop, ACTION(OnParticleStart), ACTION(OnParticleStop))

void AudioParticleEvent::Awake() { _particles = object().get<ParticleSystem>(); }

void AudioParticleEvent::Update() {
    if (!_particles) return;
    const bool hasStarted = _particles->playing() && (!_automaticStartDelay || _particles->count() > 0);
    if (hasStarted && !_isPlaying) {
        OnParticleStart();
    } else if (_isPlaying && !_particles->playing()) {
        OnParticleStop();
    }
}

void AudioParticleEvent::OnParticleStart() {
    OnParticleStop();
    _isPlaying = true;
    if (!_stopSoundWhenParticlesStop) return OneShotSoundPlayer{object()}.Play(_audioReference, object().position());
    SoundSystem* sound = _audioReference ? object().scope().find<SoundSystem>() : nullptr;
    if (!sound) return;
    _instance = sound->create(_audioReference);
    _instance.attach(object());
    _instance.start();
}

void AudioParticleEvent::OnParticleStop() {
    _isPlaying = false;
    _instance.stop(SoundStop::AtOnce);
    _instance.release();
    _instance = {};
}
