#pragma once
#include "minigames/api/MiniGameSourceData.h"

// Messages for switching between levels and mini-games; see GameController.

struct LoadMiningGameEvent {};  // loads the level from the save, even if it is already running

struct LoadMiniGameEvent {
    MiniGameSourceData miniGameSourceData;
    // Whether to play exactly this mini-game, even if the settings would replace it with the crowd runner (Rev
    // Uvoduzu).
    bool IgnoreMinigameConversion = false;
};

// Sent shortly before the services of the level or mini-game are destroyed, but not when the program ends.
struct ActiveScopeDisposedEvent {};
