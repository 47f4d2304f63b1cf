#pragma once
#include "engine/scene/scene.h"

// A place in the HUD that features fill from their own folders: every prefab in content/widgets/<module>/hud/<name>/
// becomes a child of this place. The HUD has "left" and "right" for side buttons (use hud/GroupButton), "level" for
// widgets over any level, "event" for widgets that show only in an event's levels, and "notices" for widgets that are
// also seen over the tabs' screens.
class HudPlace : public Component {
public:
    void Fill();  // Makes the children, once. Call this if they are needed before the component is awake.

protected:
    void Awake() override { Fill(); }

    std::string _name;

private:
    bool _isFilled = false;
};
