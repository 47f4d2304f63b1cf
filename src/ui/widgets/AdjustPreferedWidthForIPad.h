#pragma once
#include "engine/canvas/rectangle.h"

// The width and scale of an element on a tablet. Desktop windows never count as tablets; only the testers' console
// applies them.
class AdjustPreferedWidthForIPad : public Component {
public:
    void ApplyChanges();

protected:
    Ref<Rectangle> LayoutElement, ScaleTarget;
    bool SetWidth = true, SetScale = false;
    float PreferredWidth = 0, PreferredScale = 1;
};
