#pragma once
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;

// Sounds that belong to a thing in the scene: where it has one, they come from there. They may follow each other as
// fast as they like, unlike those of AudioService, and are silent until that is ready.
struct OneShot {
    const SceneObject& object;  // in whose scope there is sound, or not

    void Play(SoundId event, Vec3 position = {}) const;
    void PlayAttached(SoundId event, const SceneObject& to) const;
};
