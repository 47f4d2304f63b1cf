#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// Sent when the level has been set up. The splash screen still covers the level, and offline progress has not been
// applied yet.
struct LevelStartedEvent {
    std::string levelId;
    bool FirstTime = false;
};
// Sent when the player first enters a level, coming from another level.
struct ArrivedInNextLevelEvent {};
struct CurrentLevelDestroyedEvent {};

struct SetOfflineEarningsPopupEvent {
    double OfflineDurationInSeconds = 0, EarnedAmount = 0;
};
struct UIShowOfflineEarningsPopupEvent {};
// Plays a fast-forward replay of the time that the player was away. The level waits until OnFinished is called.
struct UIShowVizeDozidCatchupSequenceEvent {
    DateTime LastKnownTime, CurrentTime;
    double TotalSecondsToSkip = 0;
    Callback<> OnFinished;
};
