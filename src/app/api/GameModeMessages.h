#pragma once
#include "minigames/api/MiniGameSourceData.h"

// How the game changes between levels and mini-games; see GameController.

struct LoadMiningGameEvent {};  // the level is built anew from the save

struct LoadMiniGameEvent {
    MiniGameSourceData miniGameSourceData;
    bool IgnoreMinigameConversion = false;  // play what is asked for, even if its other variant is switched on
};

struct ActiveScopeDisposedEvent {};  // the services of the level or mini-game are about to end
