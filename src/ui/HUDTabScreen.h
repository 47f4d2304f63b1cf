#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// The base of the screens behind the HUD's tabs (widget hud/TabScreen). HUDScreens slides a screen in and out, and
// calls the hooks. Screens outlive levels, so they take a level's services by FromLevel.
class HUDTabScreen : public Component {
public:
    virtual void OnInit() {}          // called once
    virtual void OnLevelStarted() {}  // the place to prepare what takes time
    virtual void PreActiveEnter();    // enters its game state; an override calls this too
    virtual void OnEnter() {}         // the screen is active, and about to slide in
    virtual void OnSeen() {}          // the screen has slid in
    virtual void OnExit() {}          // the screen begins to leave
    virtual void OnExited() {}        // the screen has slid out; not called when a new level sends it away at once
    GameStateTypes GameState() const { return _gameState; }

    std::vector<Ref<CanvasGroup>> UniqueBackgroundGroups;  // groups that fade with the screen

protected:
    GameStateTypes _gameState{};  // the state that this screen enters
};
