#pragma once
#include <vector>

#include "tutorial/steps/FTUEStep.h"

class Button;

// Waits until the player presses the button of the first target, or a button inside that target.
class FTUEStep_WaitClickButton : public FTUEStep {
public:
    FTUEStep_WaitClickButton() { _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::UI; }
    std::string GetFriendlyDisplayName() const override;

protected:
    Task<> Run() override;
    const char* Hindrance() override;

    // Whether to raise the button above the overlay. If false, the overlay must let touches through.
    bool _temporarilyCopyOntoDarkenator = true;

private:
    bool ButtonsAreHeard() const;
    bool LiesUnderAPopup() const;

    Ref<Rectangle> _element;
    std::vector<Ref<Button>> _buttons;
    bool _buttonClicked = false;
};

// Gives the player a moment to read the guide's line, and then waits for a tap anywhere. UI targets are raised above
// the overlay, so that the player can see them.
class FTUEStep_WaitTapScreen : public FTUEStep {
protected:
    Task<> Run() override;
};
