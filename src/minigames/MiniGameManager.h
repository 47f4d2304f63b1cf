#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "minigames/api/MiniGameSourceData.h"

// The base of the components that run a mini-game. The mini-game's settings name a prefab, and the component stands on
// the topmost object of this prefab.
class MiniGameManager : public Component {
public:
    virtual MiniGameTypes MiniGameType() const = 0;
    virtual void SetGameSettings(const MiniGameSourceData& source) = 0;
    virtual Task<> LoadMiniGame() = 0;  // builds the scene and shows the HUD
    virtual void StartGame() = 0;       // called when the HUD has counted down
};
