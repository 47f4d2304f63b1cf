#pragma once
#include "engine/canvas/rectangle.h"

// Gives an element the width and scale that it has on a tablet. Only the testers' console applies them, as desktop
// windows never count as tablets.
class AdjustPreferedWidthForIPad : public Component {
public:
    void ApplyChanges();

protected:
    Ref<Rectangle> LayoutElement, ScaleTarget;
    bool SetWidth = true, SetScale = false;
    float PreferredWidth = 0, PreferredScale = 1;
};
