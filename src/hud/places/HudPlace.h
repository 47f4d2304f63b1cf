#pragma once
#include "engine/scene/scene.h"

// A slot in the HUD that features fill from their own folders: each prefab in content/widgets/<module>/hud/<name>/ is
// spawned as a child. The slots are "left" and "right" for side buttons (use hud/GroupButton), "level" for widgets in
// any level, "event" for widgets that are shown only in event levels, and "notices" for widgets that also stay visible
// over the tabs' screens.
class HudPlace : public Component {
public:
    void Fill();  // Spawns the children, once. Call this if they are needed before Awake.

protected:
    void Awake() override { Fill(); }

    std::string _name;

private:
    bool _isFilled = false;
};
