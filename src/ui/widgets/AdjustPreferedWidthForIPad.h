#pragma once
#include "engine/canvas/rectangle.h"

// What an element becomes on a tablet. No window is one, so only testers ask for it.
class AdjustPreferedWidthForIPad : public Component {
public:
    void ApplyChanges();

protected:
    Ref<Rectangle> LayoutElement, ScaleTarget;
    bool SetWidth = true, SetScale = false;
    float PreferredWidth = 0, PreferredScale = 1;
};
