#pragma once
#include "engine/scene/scene.h"

// Catches the back key for a canvas in front of the game. Add it to the canvas's object. While any catcher is running,
// the front-most one gets the key instead of the game.
class BackKeyCatcher : public Component {
public:
    Event<> onPressed;
    static bool anyRuns();  // whether any canvas currently catches the back key

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Passes a back-key press to the front-most active BackKeyCatcher. If there is none, publishes BackKeyPressed.
void pressBackKey();
