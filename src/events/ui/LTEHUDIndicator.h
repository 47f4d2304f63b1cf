#pragma once
#include "engine/scene/scene.h"

// One light in a row on the HUD (widget events/Indicator). A row shows how many flags the player has in an event, or
// how many bones in the bone race.
class LTEHUDIndicator : public Component {
public:
    void SetWidth(float width);
    void SetIndicator(bool active);

protected:
    Ref<SceneObject> activeIndicator, inactiveIndicator;
};
