#include "ui/widgets/AddressableButtonSprites.h"

#include "engine/base/log.h"
#include "engine/data/content.h"

CONTENT(AddressableButtonSprites, BASE(Button))

void AddressableButtonSprites::SetDefaultSprite(const std::string& address) {
    if (!_face)
        return logError("[AddressableButtonSprites] There is no target graphic assigned, can't assign sprite asset");
    if (address.empty()) {
        _default.Release();
    } else if (address == _face->sprite() || !_default.Load(address)) {
        return;
    }
    _face->setSprite(address);
}

void AddressableButtonSprites::Set(HeldSprite& held, std::string ButtonSprites::* state, const std::string& address) {
    ButtonSprites changed = sprites();
    if (address.empty()) {
        held.Release();
    } else if (address == changed.*state || !held.Load(address)) {
        return;
    }
    changed.*state = address;
    setSprites(changed);
}

void AddressableButtonSprites::SetHighlightSprite(const std::string& address) {
    Set(_highlight, &ButtonSprites::highlighted, address);
}
void AddressableButtonSprites::SetPressedSprite(const std::string& address) {
    Set(_pressed, &ButtonSprites::pressed, address);
}
void AddressableButtonSprites::SetSelectedSprite(const std::string& address) {
    Set(_selected, &ButtonSprites::selected, address);
}
void AddressableButtonSprites::SetDisabledSprite(const std::string& address) {
    Set(_disabled, &ButtonSprites::disabled, address);
}

void AddressableButtonSprites::SetTransitionSprites(const std::string& defaultAddress, const ButtonSprites& others) {
    SetDefaultSprite(defaultAddress);
    SetHighlightSprite(others.highlighted);
    SetPressedSprite(others.pressed);
    SetSelectedSprite(others.selected);
    SetDisabledSprite(others.disabled);
}

void AddressableButtonSprites::ReleaseHeldSprites() {
    if (_default) SetDefaultSprite("");
    if (_highlight) SetHighlightSprite("");
    if (_pressed) SetPressedSprite("");
    if (_selected) SetSelectedSprite("");
    if (_disabled) SetDisabledSprite("");
}
