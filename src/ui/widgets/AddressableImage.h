#pragma once
#include "engine/canvas/image.h"

// An image whose sprites are chosen while the game runs. If a new sprite does not exist, the image keeps the old one.
// The override sprite is shown in place of the default sprite.
class AddressableImage : public Image {
public:
    void SetSprite(const std::string& address);         // nothing happens for an empty address
    void SetDefaultSprite(const std::string& address);  // an empty address leaves the image without a sprite
    void SetOverrideSprite(const std::string& address);

protected:
    void OnEnable() override;
    std::string _autoLoadAddressableSprite;
};

// A RawImage whose picture is chosen while the game runs.
class AddressableRawImage : public RawImage {
public:
    void SetSprite(const std::string& address);
};
