#pragma once
#include "engine/scene/scene.h"

class DynamicMonoManager;
class ParticleSystem;

// Plays a particle effect on a model: the prefab's own effect or, after SetDynamicParticle, a pooled instance.
class ParticleTrigger : public Component {
public:
    void Play(bool forcePlay = false);  // does nothing if the effect is already playing, unless `forcePlay` restarts it
    void TriggerPlay() { Play(); }
    void Stop();                                   // stops emitting; existing particles live on
    void Kill();                                   // like Stop, but removes all particles; does nothing after Stop
    bool IsPlaying() const { return _isPlaying; }  // whether the effect was started and not stopped

    void SetDynamicParticle(DynamicMonoManager* effect);  // takes ownership of a pooled instance
    void DestroyDynamicParticle();
    float GetDuration() const;

protected:
    Ref<ParticleSystem> _assignedSystem;

private:
    ParticleSystem* ActiveSystem() const;

    Ref<DynamicMonoManager> _dynamicMonoManager;
    Ref<ParticleSystem> _dynamicSystem;
    bool _isPlaying = false;
};
