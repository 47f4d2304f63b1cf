#pragma once
#include "engine/scene/scene.h"

// These components mark objects of a scene, so that other code can find them.

class BackgroundCelebrationToggle : public Component {};

// Marks the spot where the pet's rival sits with the bone, at the last gate of a level.
class EvilWumbleStationSittingPositionVisualTag : public Component {};

// Marks a wall that can be replaced by one of the pet's lookout posts.
class StoneWallVisualTag : public Component {};

// Marks a spot where a magic Wumble can stand.
class MagicWumblePresenceMarker : public Component {
public:
    bool LeaveActive = false;
    Ref<SceneObject> WumbleParent;
};
