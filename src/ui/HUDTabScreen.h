#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/scene/scene.h"

class CanvasGroup;

// The base of the screens behind the HUD's tabs (widget hud/TabScreen). HUDScreens slides its object in and out, and
// calls the hooks. It outlives levels, so it takes their services by FromLevel.
class HUDTabScreen : public Component {
public:
    virtual void OnInit() {}          // once
    virtual void OnLevelStarted() {}  // the place to prepare what takes time
    virtual void PreActiveEnter();    // enters its game state; an override calls this too
    virtual void OnEnter() {}         // it is active, and about to slide in
    virtual void OnSeen() {}          // it has slid in
    virtual void OnExit() {}          // it begins to leave
    virtual void OnExited() {}        // it has slid out; not when a new level sends it away at once
    GameStateTypes GameState() const { return _gameState; }

    std::vector<Ref<CanvasGroup>> UniqueBackgroundGroups;  // fade with it

protected:
    GameStateTypes _gameState{};  // until another tab enters its own
};
