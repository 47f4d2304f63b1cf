#pragma once
#include "engine/canvas/image.h"
#include "ui/widgets/HeldSprite.h"

// An image whose sprites come from the game's loaded content. The override is shown in place of the default one.
class AddressableImage : public Image {
public:
    void SetSprite(const std::string& address);         // nothing happens for an empty address
    void SetDefaultSprite(const std::string& address);  // an empty one leaves the image without a sprite
    void SetOverrideSprite(const std::string& address);
    void ReleaseHeldSprites();  // the default one comes back when the image is next enabled

protected:
    void OnEnable() override;
    std::string _autoLoadAddressableSprite;

private:
    HeldSprite _default{"AddressableImage"}, _override{"AddressableImage"};
    std::string _released;
};

// The same for pixels that are shown as they are. What it loads stays loaded until the game changes its mode.
class AddressableRawImage : public RawImage {
public:
    void SetSprite(const std::string& address);
};
