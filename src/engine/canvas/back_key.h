#pragma once
#include "engine/scene/scene.h"

// Catches the back key for a Canvas that lies over the game, and belongs on the object of that Canvas. While any
// catcher runs, the front-most one gets the key, and the game does not.
class BackKeyCatcher : public Component {
public:
    Event<> onPressed;
    static bool anyRuns();  // whether a canvas with a catcher lies over the game

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Gives the back key to the front-most catcher, or publishes BackKeyPressed if no catcher runs.
void pressBackKey();
