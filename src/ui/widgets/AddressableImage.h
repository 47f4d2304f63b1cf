#pragma once
#include "engine/canvas/image.h"

// An image whose sprites are chosen while the game runs. It keeps the one before when there is no such sprite. The
// override is shown in place of the default one.
class AddressableImage : public Image {
public:
    void SetSprite(const std::string& address);         // nothing happens for an empty address
    void SetDefaultSprite(const std::string& address);  // an empty one leaves the image without a sprite
    void SetOverrideSprite(const std::string& address);

protected:
    void OnEnable() override;
    std::string _autoLoadAddressableSprite;
};

// The same for pixels that are shown as they are.
class AddressableRawImage : public RawImage {
public:
    void SetSprite(const std::string& address);
};
