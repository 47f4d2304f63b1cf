#pragma once
#include <string>

// The player is in the level and can begin.
struct LevelStartedEvent {
    std::string levelId;
    bool FirstTime = false;
};
