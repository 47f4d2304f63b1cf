#pragma once
#include "engine/canvas/rectangle.h"

// Stacks the sections of a screen, but only when RefreshLayout is called. In between, their owner may move them, as
// with headers that stay pinned. For everything else, use a LayoutGroup.
class TollmarkLayoutGroup : public Component {
public:
    void RefreshLayout();

protected:
    Ref<Rectangle> rectTransform;
    std::vector<Ref<Rectangle>> childRects;           // from the top down
    std::vector<Ref<Rectangle>> resizeChildrenRects;  // sections that become as high as their rows
    float padding = 0;                                // twice the distance between two sections
    float endpadding = 0;
};
