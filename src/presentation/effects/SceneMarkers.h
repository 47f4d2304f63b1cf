#pragma once
#include "engine/scene/scene.h"

// Marks on objects of a scene, by which others find their places.

class BackgroundCelebrationToggle : public Component {};

// Where the bone of the race lies.
class EvilWumbleStationSittingPositionVisualTag : public Component {};

// A wall that gives way to the pet's own.
class StoneWallVisualTag : public Component {};

// Where a magic Wumble can be present.
class MagicWumblePresenceMarker : public Component {
public:
    bool LeaveActive = false;
    Ref<SceneObject> WumbleParent;
};
