#pragma once
#include "minigames/api/MiniGameSourceData.h"

// Messages about the change between levels and mini-games; see GameController.

struct LoadMiningGameEvent {};  // builds the level anew from the save

struct LoadMiniGameEvent {
    MiniGameSourceData miniGameSourceData;
    // Plays the game that is asked for, even if its other variant is switched on.
    bool IgnoreMinigameConversion = false;
};

struct ActiveScopeDisposedEvent {};  // The services of the level or mini-game are about to end.
