#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// Messages about the beginning and the end of a level.

// Sent when everything in the level is in place. The splash screen still covers it, and the time away is not settled
// yet.
struct LevelStartedEvent {
    std::string levelId;
    bool FirstTime = false;
};
struct ArrivedInNextLevelEvent {};  // Sent when the player enters a level for the first time, after another one.
struct CurrentLevelDestroyedEvent {};

// These messages tell what happened while the player was away.

struct SetOfflineEarningsPopupEvent {
    double OfflineDurationInSeconds = 0, EarnedAmount = 0;
};
struct UIShowOfflineEarningsPopupEvent {};
// Shows a replay of the time away. The level waits until OnFinished is called.
struct UIShowVizeDozidCatchupSequenceEvent {
    DateTime LastKnownTime, CurrentTime;
    double TotalSecondsToSkip = 0;
    Callback<> OnFinished;
};
