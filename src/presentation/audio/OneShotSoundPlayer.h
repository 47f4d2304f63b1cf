#pragma once
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;

// Plays one-shot sounds at a position, or attached to an object. AudioService's cooldown does not apply, only the one
// in the sound's own settings. Plays nothing until AudioService is ready.
struct OneShotSoundPlayer {
    const SceneObject& object;  // This object's scope provides the sound system, if it has one.

    void Play(SoundId event, Vec3 position = {}) const;
    void PlayAttached(SoundId event, const SceneObject& to) const;
};
