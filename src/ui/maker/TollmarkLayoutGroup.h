#pragma once
#include "engine/canvas/rectangle.h"

// Stacks the sections of a screen when it is told to, and not in between; so their owner may move them, as it does with
// headers that stay pinned. For everything else, use a LayoutGroup.
class TollmarkLayoutGroup : public Component {
public:
    void RefreshLayout();

protected:
    Ref<Rectangle> rectTransform;
    std::vector<Ref<Rectangle>> childRects;           // from the top down
    std::vector<Ref<Rectangle>> resizeChildrenRects;  // sections that become as high as their rows
    float padding = 0;                                // half of it lies between two sections
    float endpadding = 0;
};
