#pragma once
#include "engine/base/task.h"
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"

class Button;
class CanvasGroup;

// Protects the button on the same object from accidental presses, for example if it costs gems or money, plays a video
// or quits the game.
//
// The button takes a press only after the player has seen it for a moment; see canMean. The delay restarts when
// something has covered the button. A press that comes too early dims the button until it can be used.
class PaidButton : public Component, public RejectedPressListener {
public:
    static void On(Button& button);
    void LetRest();  // restarts the delay; also call this when the price changes
    void OnPressedTooSoon() override { _rest = Rest(); }

protected:
    void Awake() override;
    void OnEnable() override { LetRest(); }

private:
    Task<> Rest();
    Ref<CanvasGroup> _group;
    Task<> _rest;
};
