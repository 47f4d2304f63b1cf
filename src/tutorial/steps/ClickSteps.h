#pragma once
#include <vector>

#include "tutorial/steps/FTUEStep.h"

class Button;

// Waits until the player presses the button of its first target, or one of those inside it.
class FTUEStep_WaitClickButton : public FTUEStep {
public:
    FTUEStep_WaitClickButton() { _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::UI; }
    std::string GetFriendlyDisplayName() const override;

protected:
    Task<> Run() override;
    const char* Hindrance() override;

    // If false, the button stays below the overlay, which must let touches pass.
    bool _temporarilyCopyOntoDarkenator = true;

private:
    bool ButtonsAreHeard() const;
    bool LiesUnderAPopup() const;

    Ref<Rectangle> _element;
    std::vector<Ref<Button>> _buttons;
    bool _buttonClicked = false;
};

// Waits for a tap anywhere, after a calm second in which the line is read. Targets of the interface are lifted to be
// seen.
class FTUEStep_WaitTapScreen : public FTUEStep {
protected:
    Task<> Run() override;
};
