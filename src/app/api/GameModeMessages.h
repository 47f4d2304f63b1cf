#pragma once
#include "minigames/api/MiniGameSourceData.h"

// These messages concern the change between levels and mini-games; see GameController.

struct LoadMiningGameEvent {};  // builds the level anew from the save

struct LoadMiniGameEvent {
    MiniGameSourceData miniGameSourceData;
    // Whether the named mini-game is played even if another one would replace it.
    bool IgnoreMinigameConversion = false;
};

struct ActiveScopeDisposedEvent {};  // The services of the level or mini-game are about to end.
