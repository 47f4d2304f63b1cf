#pragma once
#include "engine/scene/scene.h"
#include "engine/sound/sound.h"

class ParticleSystem;

// Lets a particle effect be heard: once each time it starts, or for as long as it lasts.
class AudioParticleEvent : public Component {
public:
    void OnParticleStart();
    void OnParticleStop();

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override { OnParticleStop(); }

    SoundId _audioReference;
    bool _automaticStartDelay = false;  // it starts with the first particle
    bool _stopSoundWhenParticlesStop = false;

private:
    Ref<ParticleSystem> _particles;
    SoundInstance _instance;  // that stops with the particles
    bool _isPlaying = false;
};
