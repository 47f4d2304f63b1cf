#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// The base of the screens behind the HUD's tabs (widget hud/TabScreen). HUDScreens slides a screen in and out, and
// calls the hooks. Screens outlive levels, so they take a level's services by InjectFromLevel.
class HUDTabScreen : public Component {
public:
    virtual void OnInit() {}          // called once
    virtual void OnLevelStarted() {}  // called when a level starts; prepare here what takes time
    virtual void PreActiveEnter();    // enters the game state of the screen; an override must call this, too
    virtual void OnEnter() {}         // called when the screen is active, and about to slide in
    virtual void OnSeen() {}          // called when the screen has slid in
    virtual void OnExit() {}          // called when the screen begins to slide out, or is hidden at once
    virtual void OnExited() {}        // called when the screen has slid out, but not if it is hidden at once
    GameStateTypes GameState() const { return _gameState; }

    std::vector<Ref<CanvasGroup>> UniqueBackgroundGroups;  // groups that fade with the screen

protected:
    GameStateTypes _gameState{};  // the state that this screen enters
};
