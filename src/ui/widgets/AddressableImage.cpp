#include "ui/widgets/AddressableImage.h"

#include "engine/data/content.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(AddressableImage, BASE(Image), _autoLoadAddressableSprite)
CONTENT(AddressableRawImage, BASE(RawImage))

void AddressableImage::OnEnable() {
    Image::OnEnable();
    SetSprite(_autoLoadAddressableSprite);
}

void AddressableImage::SetSprite(const std::string& address) {
    if (!address.empty()) SetDefaultSprite(address);
}

void AddressableImage::SetDefaultSprite(const std::string& address) {
    if (AddressableFactory::PreLoadSprite(address)) setSprite(address);
}

void AddressableImage::SetOverrideSprite(const std::string& address) {
    if (AddressableFactory::PreLoadSprite(address)) setOverrideSprite(address);
}

void AddressableRawImage::SetSprite(const std::string& address) {
    if (!address.empty() && AddressableFactory::PreLoadSprite(address)) setSprite(address);
}
