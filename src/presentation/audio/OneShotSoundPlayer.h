#pragma once
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;

// Plays sounds for a thing in the scene, at a place or attached to an object. Unlike AudioService, OneShotSoundPlayer
// plays a sound even if the same sound has only just begun. Nothing is heard until AudioService is ready.
struct OneShotSoundPlayer {
    const SceneObject& object;  // The sound system is taken from this object's scope, if it has one.

    void Play(SoundId event, Vec3 position = {}) const;
    void PlayAttached(SoundId event, const SceneObject& to) const;
};
