#include "engine/canvas/toggle.h"

#include "engine/data/content.h"

void Toggle::Awake() {
    Control::Awake();
    if (!_face) _face = object().get<Image>();
    setSilently(_isOn);
}

void Toggle::setSilently(bool isOn) {
    _isOn = isOn;
    if (_face && !_onSprite.empty()) _face->setSprite(isOn ? _onSprite : _offSprite);
    if (_mark) _mark->setActive(isOn);
}

void Toggle::set(bool isOn) {
    if (isOn == _isOn) return;
    setSilently(isOn);
    const Ref<Toggle> alive = this;
    _onChanged();
    if (alive) onChanged(isOn);
}

void Toggle::OnPointerClick(const Touch&) {
    if (usable()) set(!_isOn);
}

CONTENT(Toggle, "isOn", _isOn, "face", _face, "onSprite", _onSprite, "offSprite", _offSprite, "mark", _mark,
        "onChanged", _onChanged, "interactable", _interactable)
