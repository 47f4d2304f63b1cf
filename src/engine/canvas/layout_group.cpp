#include "engine/canvas/layout_group.h"

void LayoutGroup::Awake() { Rectangle::of(object())._layout = this; }

void LayoutGroup::OnEnable() { object().rectangle()->changed(); }

void LayoutGroup::setSpacing(float spacing) {
    _spacing = spacing;
    object().rectangle()->changed();
}

void LayoutGroup::setColumns(int columns) {
    _columns = columns;
    object().rectangle()->changed();
}

// Returns the child's rectangle, or null if the group does not lay out this child.
Rectangle* LayoutGroup::placed(const SceneObject& child) {
    return child.active() && child.rectangle() && !child.rectangle()->_isLoose ? child.rectangle() : nullptr;
}

// Children that are side by side. In a column, each row has one child.
struct LayoutGroup::Row {
    size_t end = 0;  // one past the index of its last child, among all children
    int count = 0;
    Vec2 size;
};

LayoutGroup::Row LayoutGroup::rowFrom(size_t first) const {
    const auto& children = object().children();
    const int most = _columns > 0 ? _columns : _direction == Direction::Vertical ? 1 : int(children.size());
    Row row{.end = first};
    for (; row.end < children.size() && row.count < most; ++row.end) {
        const Rectangle* child = placed(*children[row.end]);
        if (!child) continue;
        const Vec2 size = child->size();
        row.size = row.count++ == 0 ? size : Vec2{row.size.x + _spacing + size.x, std::max(row.size.y, size.y)};
    }
    return row;
}

Vec2 LayoutGroup::contentSize() const {
    Vec2 size{0, -_spacing};
    bool isEmpty = true;
    for (Row row = rowFrom(0); row.count > 0; row = rowFrom(row.end)) {
        size = {std::max(size.x, row.size.x), size.y + _spacing + row.size.y};
        isEmpty = false;
    }
    return isEmpty ? Vec2() : Vec2{size.x, std::max(size.y, 0.f)};
}

Vec2 LayoutGroup::preferredSize() const {
    return contentSize() + Vec2{_padding.left + _padding.right, _padding.top + _padding.bottom};
}

void LayoutGroup::rebuild() {
    const Vec2 align = pointOf(_align);
    const Rect around = object().rectangle()->rect();
    const Rect inside{around.x + _padding.left, around.y + _padding.bottom,
                      around.width - _padding.left - _padding.right, around.height - _padding.top - _padding.bottom};
    float top = inside.top() - (inside.height - contentSize().y) * (1 - align.y);
    size_t next = 0;
    for (Row row = rowFrom(0); row.count > 0; row = rowFrom(row.end)) {
        float left = inside.x + (inside.width - row.size.x) * align.x;
        for (; next < row.end; ++next) {
            Rectangle* child = placed(*object().children()[next]);
            if (!child) continue;
            const Vec2 size = child->size();
            // The child's lower left corner.
            const Vec2 corner{left, top - row.size.y + (row.size.y - size.y) * align.y};
            const Vec2 place = corner + size * child->pivot();
            child->object().setLocalPosition({place.x, place.y, child->object().localPosition().z});
            left += size.x + _spacing;
        }
        top -= row.size.y + _spacing;
    }
}

CONTENT(LayoutGroup, "direction", _direction, "align", _align, "spacing", _spacing, "padding", _padding, "columns",
        _columns)
