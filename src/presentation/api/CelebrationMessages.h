#pragma once
#include "engine/base/callback.h"
#include "engine/base/living_object.h"

class WorldView;

// Celebrates the end of a level: the camera flies over the last gate.
struct PlayEndLevelCelebrationEvent {
    Callback<> OnAnimationCompleteCallback;
};
struct CameraInCloudsEvent {  // Clouds hide the scene, so listeners can change the scenery unseen.
    Ref<WorldView> Camera;
};
struct StoppedEndLevelCelebrationEvent {};
struct ReturnedFromCelebrationEvent {};  // Sent when the game returns to the same level after the celebration.
