#pragma once
#include "engine/scene/scene.h"

// These components mark objects of a scene, so that other code can find them.

class BackgroundCelebrationToggle : public Component {};

// Marks the place where the pet's rival sits with the bone, at the last gate of a level.
class EvilWumbleStationSittingPositionVisualTag : public Component {};

// Marks a wall whose place an outlook post of the pet may take.
class StoneWallVisualTag : public Component {};

// Marks a place where a magic Wumble can be present.
class MagicWumblePresenceMarker : public Component {
public:
    bool LeaveActive = false;
    Ref<SceneObject> WumbleParent;
};
