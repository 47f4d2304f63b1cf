#pragma once

// The player enters or ends a level.
struct StageAnalyticEvent {
    enum LevelStatusTypes { Started, InProgress, Completed, ENTERED_INPROGRESS, EXITED_INPROGRESS };
    LevelStatusTypes LevelStatus = Started;
};
