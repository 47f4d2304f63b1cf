#pragma once
#include "engine/base/callback.h"
#include "engine/base/living.h"

class WorldView;

// The end of a level is celebrated, and the camera flies over the last gate.
struct PlayEndLevelCelebrationEvent {
    Callback<> OnAnimationCompleteCallback;
};
struct CameraInCloudsEvent {  // all is hidden by clouds, so whoever hears this may change what lies behind them
    Ref<WorldView> Camera;
};
struct StoppedEndLevelCelebrationEvent {};
struct CelebrationWasRehearsalEvent {};  // the level goes on
