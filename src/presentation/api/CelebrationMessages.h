#pragma once
#include "engine/base/callback.h"

// The end of a level is celebrated, and the camera flies over the last gate.
struct PlayEndLevelCelebrationEvent {
    Callback<> OnAnimationCompleteCallback;
};
struct StoppedEndLevelCelebrationEvent {};
struct CelebrationWasRehearsalEvent {};  // the level goes on
