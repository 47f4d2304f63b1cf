#pragma once
#include "engine/canvas/button.h"
#include "ui/widgets/HeldSprite.h"

// A button whose sprites come from the game's loaded content, one for each state. An empty address takes one away.
class AddressableButtonSprites : public Button {
public:
    void SetDefaultSprite(const std::string& address);
    void SetHighlightSprite(const std::string& address);
    void SetPressedSprite(const std::string& address);
    void SetSelectedSprite(const std::string& address);
    void SetDisabledSprite(const std::string& address);
    void SetTransitionSprites(const std::string& defaultAddress, const ButtonSprites& others);
    void ReleaseHeldSprites();  // those of its template stay

private:
    void Set(HeldSprite& held, std::string ButtonSprites::* state, const std::string& address);

    static constexpr const char* Name = "AddressableButtonSprites";
    HeldSprite _default{Name}, _highlight{Name}, _pressed{Name}, _selected{Name}, _disabled{Name};
};
