#include "engine/canvas/button.h"

#include "engine/content.h"

void Button::OnEnable() { lookChanged(); }

void Button::click() {
    if (!usable()) return;
    const Ref<Button> alive = this;
    _onClick();
    if (alive) OnClick();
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
    if (!_label || depth == _goal) return;
    _goal = depth;
    _sinking.stop();
    _sinking = tween(*this, timing, _sunk, depth, [this](float sunk) { setSunk(sunk); });
}

// Whatever else moves the label is not disturbed.
void Button::setSunk(float sunk) {
    if (!_label) return;
    _label->setAnchoredPosition(_label->anchoredPosition() + Vec2{0, _sunk - sunk});
    _sunk = sunk;
}

CONTENT(Button, "onClick", _onClick, "face", _face, "label", _label, "sprites", _sprites, "depth", _depth, "press",
        _press, "release", _release, "interactable", _interactable, "selected", _isSelected, "changesLook",
        _changesLook)
