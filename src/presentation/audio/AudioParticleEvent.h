#pragma once
#include "engine/scene/scene.h"
#include "engine/sound/sound.h"

class ParticleSystem;

// Plays a sound with a particle effect: either once at each start, or until the effect stops.
class AudioParticleEvent : public Component {
public:
    void OnParticleStart();
    void OnParticleStop();

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override { OnParticleStop(); }

    SoundId _audioReference;
    bool _automaticStartDelay = false;  // whether the sound waits for the first particle
    bool _stopSoundWhenParticlesStop = false;

private:
    Ref<ParticleSystem> _particles;
    SoundInstance _instance;  // the sound that stops with the particles
    bool _isPlaying = false;
};
