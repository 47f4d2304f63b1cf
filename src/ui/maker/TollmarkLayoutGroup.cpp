#include "ui/maker/TollmarkLayoutGroup.h"

#include <cmath>
#include <utility>

#include "engine/canvas/layout_group.h"
#include "engine/scene/prefab.h"

CONTENT(TollmarkLayoutGroup, rectTransform, childRects, resizeChildrenRects, padding, endpadding)

static constexpr float TopMargin = 50, RowGap = 20;

// Returns the total height of a section's rows, with the gaps and the bottom padding. Consecutive children at the same
// height form one row.
static float HeightOfRows(const Rectangle& section) {
    float height = 0, lastY = 0;
    int rows = 0;
    for (const SceneObject* child : section.object().children()) {
        const float y = child->rectangle()->anchoredPosition().y;
        if (!child->active() || std::exchange(lastY, y) == y) continue;
        height += child->rectangle()->size().y + (rows++ > 0 ? RowGap : 0);
    }
    const auto* layout = section.object().get<LayoutGroup>();
    return height + (layout ? layout->padding().bottom : 0);
}

void TollmarkLayoutGroup::RefreshLayout() {
    for (const Ref<Rectangle>& section : resizeChildrenRects) {
        if (section->object().active()) section->setHeight(HeightOfRows(*section));
    }
    if (childRects.empty()) return;
    const Rectangle* last = childRects.front().get();
    float y = TopMargin;
    for (const Ref<Rectangle>& section : childRects) {
        if (!section->object().active()) continue;
        section->setAnchoredPosition({0, -(y + section->size().y / 2)});
        section->setWidth(rectTransform->size().x);
        y += section->size().y + padding / 2;
        last = section.get();
    }
    rectTransform->setHeight(std::abs(last->anchoredPosition().y) + last->size().y / 2 + endpadding);
}
