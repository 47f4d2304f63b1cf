#pragma once
#include "engine/canvas/image.h"

// An image whose sprites can be set at runtime. If a new sprite does not exist, the image keeps the old one. The
// override sprite is shown instead of the default sprite.
class AddressableImage : public Image {
public:
    void SetSprite(const std::string& address);         // an empty address is ignored
    void SetDefaultSprite(const std::string& address);  // an empty address removes the sprite
    void SetOverrideSprite(const std::string& address);

protected:
    void OnEnable() override;
    std::string _autoLoadAddressableSprite;
};

// A RawImage whose sprite can be set at runtime.
class AddressableRawImage : public RawImage {
public:
    void SetSprite(const std::string& address);
};
