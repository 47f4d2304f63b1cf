#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// Base class of the screens behind the HUD's tabs (widget hud/TabScreen). HUDScreens slides a screen in and out, and
// calls these hooks. The screens outlive levels, so they get a level's services through InjectFromLevel.
class HUDTabScreen : public Component {
public:
    virtual void OnInit() {}          // called once, when the HUD is created
    virtual void OnLevelStarted() {}  // called when a level starts; do slow preparation here
    virtual void PreActiveEnter();    // enters the screen's game state; overrides must call the base version
    virtual void OnEnter() {}         // called when the screen is active and about to slide in
    virtual void OnSeen() {}          // called when the screen has finished sliding in
    virtual void OnExit() {}          // called when the screen starts to slide out, or is hidden without animation
    // called when the screen has slid out, but not if it is hidden without animation
    virtual void OnExited() {}
    GameStateTypes GameState() const { return _gameState; }

    std::vector<Ref<CanvasGroup>> UniqueBackgroundGroups;  // groups that fade with the screen

protected:
    GameStateTypes _gameState{};  // the state that this screen enters
};
