#pragma once

// The player has entered or completed a level, or has left a limited-time event.
struct StageAnalyticEvent {
    enum LevelStatusTypes { Started, InProgress, Completed, ENTERED_INPROGRESS, EXITED_INPROGRESS };
    LevelStatusTypes LevelStatus = Started;
};
