#pragma once
#include "engine/scene/scene.h"

class DynamicMonoManager;
class ParticleSystem;

// Plays an effect on a model. This is the effect of the prefab or, after SetDynamicParticle, an instance from the
// pools.
class ParticleTrigger : public Component {
public:
    void Play(bool forcePlay = false);  // an effect that plays already goes on, unless it is forced to begin again
    void TriggerPlay() { Play(); }
    void Stop();                                   // particles that fly already live on
    void Kill();                                   // like Stop, but removes all particles; does nothing after Stop
    bool IsPlaying() const { return _isPlaying; }  // whether the effect was started and not stopped

    void SetDynamicParticle(DynamicMonoManager* effect);  // takes over an instance from the pools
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
