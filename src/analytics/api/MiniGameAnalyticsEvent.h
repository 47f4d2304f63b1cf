#pragma once
#include "engine/data/json.h"

// A mini-game was entered, started for the first time, completed or left.
struct MiniGameAnalyticsEvent {
    static constexpr const char *MINIGAME_ENTRY = "ENTRY", *MINIGAME_STARTED = "STARTED",
                                *MINIGAME_COMPLETED = "COMPLETED", *MINIGAME_EXIT = "EXIT";
    std::string MinigameStatus;
    Json Parameters, Summary;
};
