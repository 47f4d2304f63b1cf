#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "minigames/api/MiniGameSourceData.h"

// Base class of the components that run a mini-game. The component must be on the root object of the mini-game's
// prefab; see BaseMiniGameSettings.
class MiniGameManager : public Component {
public:
    virtual MiniGameTypes MiniGameType() const = 0;
    virtual void SetGameSettings(const MiniGameSourceData& source) = 0;
    virtual Task<> LoadMiniGame() = 0;  // builds the scene and shows the HUD
    virtual void StartGame() = 0;       // called after the HUD's countdown
};
