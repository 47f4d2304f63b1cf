#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Button;
class CanvasGroup;

// Stands beside a button that costs gems, money or a film. It lets no finger use it for half a second after it has
// appeared, or has come out from under what lay over it, nor before a finger that taps on and on has paused, which
// takes longer where the button lies just under it: those taps were meant for what was there before. Then it looks as
// if it rested. Whatever writes a price on a button, or plays a film, brings one, and so does the page on which one
// pays.
class PaidButton : public Component {
public:
    static void On(Button& button);
    void LetRest();  // also when what it asks for has changed under the finger

protected:
    void Awake() override;
    void OnEnable() override { LetRest(); }

private:
    Task<> Rest();
    Ref<CanvasGroup> _group;
    Task<> _rest;
};
