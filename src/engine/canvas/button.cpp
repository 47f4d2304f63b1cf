#include "engine/canvas/button.h"

#include "engine/data/content.h"

void Button::Awake() {
    Control::Awake();
    if (!_face) _face = object().get<Image>();
}

void Button::OnEnable() { lookChanged(); }

void Button::click() {
    if (!usable()) return;
    const Ref<Button> alive = this;
    _onClick();
    if (alive) onClick();
}

void Button::OnPointerClick(const Touch&) { click(); }

void Button::setSprites(const ButtonSprites& sprites) {
    _sprites = sprites;
    lookChanged();
}

void Button::setSelected(bool selected) {
    _isSelected = selected;
    lookChanged();
}

void Button::lookChanged() {
    if (!_changesLook) return;
    if (_face) {
        _face->setOverrideSprite(!interactable() ? _sprites.disabled
                                 : isSunk()      ? _sprites.pressed
                                 : _isSelected   ? _sprites.selected
                                 : isHovered()   ? _sprites.highlighted
                                                 : "");
    }
    sinkTo(isSunk() ? _depth : 0, isSunk() ? _press : _release);
}

void Button::sinkTo(float depth, const Timing& timing) {
    if (_sunk == depth && !_sinking.running()) return;
    if (_sunk == 0) {
        _parts.clear();
        for (SceneObject* child : object().children()) _parts.push_back(child->rectangle());
    }
    _sinking.stop();
    _sinking = tween(*this, timing, _sunk, depth, [this](float sunk) { setSunk(sunk); }).inRealTime();
}

// Moves the children only by the difference from the previous value, so that other code can move them too.
void Button::setSunk(float sunk) {
    for (const Ref<Rectangle>& part : _parts) {
        if (part) part->setAnchoredPosition(part->anchoredPosition() + Vec2{0, _sunk - sunk});
    }
    _sunk = sunk;
}

CONTENT(Button, "onClick", _onClick, "face", _face, "sprites", _sprites, "depth", _depth, "press", _press, "release",
        _release, "interactable", _interactable, "selected", _isSelected, "changesLook", _changesLook)
