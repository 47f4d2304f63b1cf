#pragma once
#include "engine/base/task.h"
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"

class Button;
class CanvasGroup;

// Protects the button beside it from presses that were not meant. Buttons that cost gems, money or a video have a
// PaidButton, and so have some that end the game. Such a button takes a press only once the player has seen it for a
// while; see canMean. If something has covered the button, the wait begins anew. A press that comes too soon makes the
// button faint until it can be used.
class PaidButton : public Component, public RejectedPressListener {
public:
    static void On(Button& button);
    void LetRest();  // begins the wait anew; call this when the price changes, too
    void OnPressedTooSoon() override { _rest = Rest(); }

protected:
    void Awake() override;
    void OnEnable() override { LetRest(); }

private:
    Task<> Rest();
    Ref<CanvasGroup> _group;
    Task<> _rest;
};
