#pragma once
#include "engine/base/callback.h"
#include "engine/base/living_object.h"

class WorldView;

// Celebrates the end of a level: the camera flies over the last gate.
struct PlayEndLevelCelebrationEvent {
    Callback<> OnAnimationCompleteCallback;
};
struct CameraInCloudsEvent {  // Clouds hide everything, so listeners may now change what lies behind them.
    Ref<WorldView> Camera;
};
struct StoppedEndLevelCelebrationEvent {};
struct ReturnedFromCelebrationEvent {};  // The level goes on after this celebration.
