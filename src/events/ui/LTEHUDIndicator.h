#pragma once
#include "engine/scene/scene.h"

// One of a row of lights on the HUD, on or off (widget events/Indicator). Events and races count with them.
class LTEHUDIndicator : public Component {
public:
    void SetWidth(float width);
    void SetIndicator(bool active);

protected:
    Ref<SceneObject> activeIndicator, inactiveIndicator;
};
