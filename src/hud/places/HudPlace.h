#pragma once
#include "engine/scene/scene.h"

// A place in the HUD that features fill from their own folders: every template in content/widgets/<room>/hud/<name>/
// becomes a child of it. The HUD has "left" and "right" for side buttons (use hud/GroupButton), "level" for what lies
// anywhere over a level, "event" for what lies only over that of an event, and "notices" for what is also seen over the
// tabs' screens.
class HudPlace : public Component {
public:
    void Fill();  // once; whoever needs the children before this is awake says it earlier

protected:
    void Awake() override { Fill(); }

    std::string _name;

private:
    bool _isFilled = false;
};
