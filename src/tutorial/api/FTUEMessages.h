#pragma once
#include <string>

#include "core/types/TutorialTypes.h"

// A section of the tutorial begins and ends. The next one may have begun before the end of the last is told.
struct StartedFTUEEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;  // its id as a number
};
struct CompletedFTUEEvent {  // also when it was cut short
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;
    double FTUETimeTaken = 0;  // in seconds
};
struct LeftFTUEEvent {};  // the level has ended in the middle of a section
struct StartedFTUEStepEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUEStepIndex = 0;
    std::string FTUEStepName;  // of its class
};

struct CheckFTUEEvent {};  // a level has begun: is there something to explain?

// For testers.
struct RequestFTUEStartEvent {  // in place of what runs, and also when it is completed
    FTUESectionId ftueSectionId{};
};
struct RequestFTUECancelEvent {};
struct SetFTUECompletionStateEvent {
    FTUESectionId ftueSectionId{};
    bool markAsCompleted = false;
};
