#pragma once
#include "engine/canvas/rectangle.h"

// Stacks the sections of a screen vertically, but only when RefreshLayout is called. Between calls, their owner can
// move them, for example to pin headers. If nothing else moves them, use a LayoutGroup instead.
class TollmarkLayoutGroup : public Component {
public:
    void RefreshLayout();

protected:
    Ref<Rectangle> rectTransform;
    std::vector<Ref<Rectangle>> childRects;           // from top to bottom
    std::vector<Ref<Rectangle>> resizeChildrenRects;  // sections whose height is fitted to their rows
    float padding = 0;                                // twice the distance between two sections
    float endpadding = 0;
};
