#pragma once
#include "engine/canvas/rectangle.h"

// Applies an element's tablet width and scale. Only a debug page uses this, because desktop windows never count as
// tablets.
class AdjustPreferedWidthForIPad : public Component {
public:
    void ApplyChanges();

protected:
    Ref<Rectangle> LayoutElement, ScaleTarget;
    bool SetWidth = true, SetScale = false;
    float PreferredWidth = 0, PreferredScale = 1;
};
