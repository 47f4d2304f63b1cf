#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "minigames/api/MiniGameSourceData.h"

// Runs one mini-game. It is the top of a template that the game's settings name, and ends with the mini-game's scope.
class MiniGameManager : public Component {
public:
    virtual MiniGameTypes MiniGameType() const = 0;
    virtual void SetGameSettings(const MiniGameSourceData& source) = 0;
    virtual Task<> LoadMiniGame() = 0;  // builds the scene and shows the HUD
    virtual void StartGame() = 0;       // called when the HUD has counted down
};
