#include "engine/canvas/layout_group.h"

void LayoutGroup::Awake() { Rectangle::of(object())._layout = this; }

void LayoutGroup::OnEnable() { object().rectangle()->changed(); }

void LayoutGroup::setSpacing(float spacing) {
    _spacing = spacing;
    object().rectangle()->changed();
}

template <class Visit>
static void eachChild(const SceneObject& object, Visit visit) {
    for (SceneObject* child : object.children()) {
        if (child->active() && child->rectangle()) visit(*child->rectangle());
    }
}

Vec2 LayoutGroup::preferredSize() const {
    float along = -_spacing, across = 0;
    eachChild(object(), [&](const Rectangle& child) {
        along += roomOf(child.size()) + _spacing;
        across = std::max(across, child.size().x + child.size().y - roomOf(child.size()));
    });
    along = std::max(along, 0.f);
    const Vec2 content = _direction == Direction::Horizontal ? Vec2{along, across} : Vec2{across, along};
    return content + Vec2{_padding.left + _padding.right, _padding.top + _padding.bottom};
}

void LayoutGroup::rebuild() {
    const Vec2 align = pointOf(_align);
    const Rect around = object().rectangle()->rect();
    const Vec2 room = around.size() - preferredSize();
    // Rows go to the right and columns down, from here.
    Vec2 corner{around.x + _padding.left + room.x * align.x, around.top() - _padding.top - room.y * (1 - align.y)};
    const Rect inside{around.x + _padding.left, around.y + _padding.bottom,
                      around.width - _padding.left - _padding.right, around.height - _padding.top - _padding.bottom};
    eachChild(object(), [&](Rectangle& child) {
        const Vec2 size = child.size();
        Vec2 at;  // of its lower left corner
        if (_direction == Direction::Horizontal) {
            at = {corner.x, inside.y + (inside.height - size.y) * align.y};
            corner.x += size.x + _spacing;
        } else {
            at = {inside.x + (inside.width - size.x) * align.x, corner.y - size.y};
            corner.y -= size.y + _spacing;
        }
        const Vec2 place = at + size * child.pivot();
        child.object().setLocalPosition({place.x, place.y, child.object().localPosition().z});
    });
}

CONTENT(LayoutGroup, "direction", _direction, "align", _align, "spacing", _spacing, "padding", _padding)
