#include "engine/canvas/control.h"

#include <algorithm>

#include "engine/canvas/group.h"

static constexpr float smallestTouchArea = 120;

void Control::Awake() { Rectangle::of(object())._control = this; }

void Control::OnDisable() { setTouched(false, false); }

void Control::setInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    lookChanged();
}

bool Control::usable() const { return _interactable && running() && CanvasGroup::allowsUse(object()); }

bool Control::isOpening() const {
    return _interactable && running() && CanvasGroup::useOf(object()) == CanvasGroup::Use::Soon;
}

void Control::setTouched(bool isPressed, bool isHovered) {
    if (isPressed == _isPressed && isHovered == _isHovered) return;
    _isPressed = isPressed;
    _isHovered = isHovered;
    lookChanged();
}

void Control::OnPointerDown(const Touch&) {
    if (usable() || isOpening()) setTouched(true, true);
}
void Control::OnPointerUp(const Touch&) { setTouched(false, _isHovered); }
void Control::OnPointerEnter(const Touch&) { setTouched(_isPressed, true); }
void Control::OnPointerExit(const Touch&) { setTouched(_isPressed, false); }

bool Control::isNear(Vec2 screenPoint) const {
    if (!running()) return false;
    const Rectangle& element = *object().rectangle();
    const Rect rect = element.rect();
    const Vec2 size{std::max(rect.width, smallestTouchArea), std::max(rect.height, smallestTouchArea)};
    const Vec2 corner = rect.center() - size / 2;
    return Rect{corner.x, corner.y, size.x, size.y}.contains(element.toLocal(screenPoint));
}
