#pragma once
#include "engine/base/task.h"
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"

class Button;
class CanvasGroup;

// Stands beside a button that costs gems, money or a film, or that ends the game where only quitting is left. The
// button takes a press only once its price has been seen for a while, also after something has lain over it; see
// canMean. When it is pressed too soon, it turns faint until it can be used. Whatever writes a price on a button, or
// plays a film, adds a PaidButton, and so does the page on which one pays.
class PaidButton : public Component, public Refusing {
public:
    static void On(Button& button);
    void LetRest();  // lets the button wait until its price has been seen; call it when the price changes, too
    void OnPressedTooSoon() override { _rest = Rest(); }

protected:
    void Awake() override;
    void OnEnable() override { LetRest(); }

private:
    Task<> Rest();
    Ref<CanvasGroup> _group;
    Task<> _rest;
};
