#pragma once
#include "engine/scene/scene.h"

// Beside a Canvas that lies over the game: while it runs, the back key comes here and goes nowhere else.
class BackKeyCatcher : public Component {
public:
    Event<> onPressed;
    static bool anyRuns();  // whether such a canvas lies over the game

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Gives the key to the front-most catcher, or without one publishes BackKeyPressed.
void pressBackKey();
