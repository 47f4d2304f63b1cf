#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// From the beginning of a level to its end.

// The player is in the level and can begin.
struct LevelStartedEvent {
    std::string levelId;
    bool FirstTime = false;
};
struct ArrivedInNextLevelEvent {};  // for the first time, from another one
struct CurrentLevelDestroyedEvent {};

// What happened while the player was away.
struct SetOfflineEarningsPopupEvent {
    double OfflineDurationInSeconds = 0, EarnedAmount = 0;
};
struct UIShowOfflineEarningsPopupEvent {};
struct UIShowVizeDozidCatchupSequenceEvent {  // the level waits for its end
    DateTime LastKnownTime, CurrentTime;
    double TotalSecondsToSkip = 0;
    Callback<> OnFinished;
};
