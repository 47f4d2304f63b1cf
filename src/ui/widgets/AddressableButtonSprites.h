#pragma once
#include "engine/canvas/button.h"

// A button whose sprites can be set at runtime, one for each state. An empty address removes the sprite.
class AddressableButtonSprites : public Button {
public:
    void SetDefaultSprite(const std::string& address);
    void SetHighlightSprite(const std::string& address);
    void SetPressedSprite(const std::string& address);
    void SetSelectedSprite(const std::string& address);
    void SetDisabledSprite(const std::string& address);
    void SetTransitionSprites(const std::string& defaultAddress, const ButtonSprites& others);

private:
    void Set(std::string ButtonSprites::* state, const std::string& address);
};
