#pragma once
#include "engine/callback.h"

// The end of a level is celebrated, and the camera flies over the last gate.
struct PlayEndLevelCelebrationEvent {
    Callback<> OnAnimationCompleteCallback;
};
struct StoppedEndLevelCelebrationEvent {};
