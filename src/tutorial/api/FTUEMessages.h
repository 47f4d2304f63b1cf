#pragma once
#include "core/types/TutorialTypes.h"

// A section of the tutorial begins and ends.
struct StartedFTUEEvent {
    ::FTUESectionId FTUESectionId{};
};
struct CompletedFTUEEvent {
    ::FTUESectionId FTUESectionId{};
    double FTUETimeTaken = 0;  // in seconds
};
struct CheckFTUEEvent {};  // a level has begun: is there something to explain?
