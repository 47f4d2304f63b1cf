#include "ui/widgets/AddressableImage.h"

#include <utility>

#include "engine/data/content.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(AddressableImage, BASE(Image), _autoLoadAddressableSprite)
CONTENT(AddressableRawImage, BASE(RawImage))

void AddressableImage::OnEnable() {
    Image::OnEnable();
    SetSprite(std::exchange(_released, {}));
    SetSprite(_autoLoadAddressableSprite);
}

void AddressableImage::SetSprite(const std::string& address) {
    if (!address.empty()) SetDefaultSprite(address);
}

void AddressableImage::SetDefaultSprite(const std::string& address) {
    _released.clear();
    if (address.empty()) {
        _default.Release();
    } else if (address == sprite() || !_default.Load(address)) {
        return;
    }
    setSprite(address);
}

void AddressableImage::SetOverrideSprite(const std::string& address) {
    if (address.empty()) {
        _override.Release();
    } else if (address == overrideSprite() || !_override.Load(address)) {
        return;
    }
    setOverrideSprite(address);
}

void AddressableImage::ReleaseHeldSprites() {
    if (_default) {
        const std::string address = sprite();
        SetDefaultSprite("");
        _released = address;
    }
    if (_override) SetOverrideSprite("");
}

void AddressableRawImage::SetSprite(const std::string& address) {
    if (AddressableFactory::AsyncLoadObjectAsset<const Sprite>(address).result()) setSprite(address);
}
