#pragma once
#include "engine/scene/scene.h"

class DynamicMonoManager;
class ParticleSystem;

// A place for an effect on a model: the one that its template has there, or one from the pools instead.
class ParticleTrigger : public Component {
public:
    void Play(bool forcePlay = false);  // one that plays is left alone, unless it is forced to begin again
    void TriggerPlay() { Play(); }
    void Stop();                                   // what flies lives on
    void Kill();                                   // nothing is left
    bool IsPlaying() const { return _isPlaying; }  // it was started and not stopped

    void SetDynamicParticle(DynamicMonoManager* effect);  // an instance from the pools, which this takes over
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
