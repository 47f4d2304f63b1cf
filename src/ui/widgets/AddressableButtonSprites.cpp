#include "ui/widgets/AddressableButtonSprites.h"

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(AddressableButtonSprites, BASE(Button))

void AddressableButtonSprites::SetDefaultSprite(const std::string& address) {
    if (!_face)
        return logError("[AddressableButtonSprites] There is no target graphic assigned, can't assign sprite asset");
    if (AddressableFactory::PreLoadSprite(address)) _face->setSprite(address);
}

void AddressableButtonSprites::Set(std::string ButtonSprites::* state, const std::string& address) {
    if (!AddressableFactory::PreLoadSprite(address)) return;
    ButtonSprites changed = sprites();
    changed.*state = address;
    setSprites(changed);
}

void AddressableButtonSprites::SetHighlightSprite(const std::string& address) {
    Set(&ButtonSprites::highlighted, address);
}
void AddressableButtonSprites::SetPressedSprite(const std::string& address) { Set(&ButtonSprites::pressed, address); }
void AddressableButtonSprites::SetSelectedSprite(const std::string& address) { Set(&ButtonSprites::selected, address); }
void AddressableButtonSprites::SetDisabledSprite(const std::string& address) { Set(&ButtonSprites::disabled, address); }

void AddressableButtonSprites::SetTransitionSprites(const std::string& defaultAddress, const ButtonSprites& others) {
    SetDefaultSprite(defaultAddress);
    SetHighlightSprite(others.highlighted);
    SetPressedSprite(others.pressed);
    SetSelectedSprite(others.selected);
    SetDisabledSprite(others.disabled);
}
