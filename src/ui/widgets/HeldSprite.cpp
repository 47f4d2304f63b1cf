#include "ui/widgets/HeldSprite.h"

#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"

bool HeldSprite::Load(const std::string& address) {
    const Sprite* loaded = AddressableFactory::AsyncLoadObjectAsset<const Sprite>(address).result();
    if (!loaded) {
        logError("[{}] Unable to load a sprite with the address '{}'", _widget, address);
        return false;
    }
    Release();
    _sprite = loaded;
    return true;
}

void HeldSprite::Release() {
    if (_sprite) AddressableFactory::ReleaseAddressable(_sprite);
    _sprite = nullptr;
}
