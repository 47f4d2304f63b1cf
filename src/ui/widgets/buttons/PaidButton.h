#pragma once
#include "engine/base/task.h"
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"

class Button;
class CanvasGroup;

// Stands beside a button that costs gems, money or a film, or that ends the game where only quitting is left. A finger
// can only mean it once the price has been seen for a while, also after something has lain over it; see canMean. It is
// faint for as long as it takes no finger that taps on. Whatever writes a price on a button, or plays a film, brings
// one, and so does the page on which one pays.
class PaidButton : public Component, public Refusing {
public:
    static void On(Button& button);
    void LetRest();  // also when what it asks for has changed under the finger
    void OnPressedTooSoon() override { _rest = Rest(); }

protected:
    void Awake() override;
    void OnEnable() override { LetRest(); }

private:
    Task<> Rest();
    Ref<CanvasGroup> _group;
    Task<> _rest;
};
