#pragma once
#include <string>

#include "core/types/TutorialTypes.h"

// These messages report the progress of tutorial sections. CompletedFTUEEvent may be sent after the next section has
// started.

struct StartedFTUEEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;  // the section's ID as a number
};
struct CompletedFTUEEvent {  // also sent when the section was cancelled
    ::FTUESectionId FTUESectionId{};
    int FTUESectionIndex = 0;
    double FTUETimeTaken = 0;  // in seconds
};
struct InterruptedFTUEEvent {};  // the level ended during a section
struct StartedFTUEStepEvent {
    ::FTUESectionId FTUESectionId{};
    int FTUEStepIndex = 0;
    std::string FTUEStepName;  // the name of the step's class
};

struct CheckFTUEEvent {};  // a level has started, so the tutorial must check its conditions

// These messages are debug commands.

// Cancels the active section or reminder, and starts this section even if it is completed.
struct RequestFTUEStartEvent {
    FTUESectionId ftueSectionId{};
};
struct RequestFTUECancelEvent {};
struct SetFTUECompletionStateEvent {
    FTUESectionId ftueSectionId{};
    bool markAsCompleted = false;
};
