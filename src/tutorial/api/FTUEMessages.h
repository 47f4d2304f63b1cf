#pragma once
#include <string>

#include "core/types/TutorialTypes.h"

// These messages tell that a section of the tutorial begins or has ended. The end of a section may be told after the
// next one has begun.
struct StartedFTUEEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;  // the section's id as a number
};
struct CompletedFTUEEvent {  // also sent when the section was cancelled
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;
    double FTUETimeTaken = 0;  // in seconds
};
struct InterruptedFTUEEvent {};  // the level has ended in the middle of a section
struct StartedFTUEStepEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUEStepIndex = 0;
    std::string FTUEStepName;  // the name of the step's class
};

struct CheckFTUEEvent {};  // a level has begun, so conditions must be checked

// These messages are for testers.

struct RequestFTUEStartEvent {  // ends what runs, and starts this section even if it is completed
    FTUESectionId ftueSectionId{};
};
struct RequestFTUECancelEvent {};
struct SetFTUECompletionStateEvent {
    FTUESectionId ftueSectionId{};
    bool markAsCompleted = false;
};
