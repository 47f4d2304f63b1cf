#pragma once
#include "engine/scene/scene.h"

// One light in a row on the HUD, which is on or off (widget events/Indicator). Such rows count the flags of an event
// and the bones of the pet's race.
class LTEHUDIndicator : public Component {
public:
    void SetWidth(float width);
    void SetIndicator(bool active);

protected:
    Ref<SceneObject> activeIndicator, inactiveIndicator;
};
