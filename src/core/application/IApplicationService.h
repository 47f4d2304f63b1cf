#pragma once
#include "engine/base/callback.h"

// Reports when the game is paused or resumed, when its focus changes, and when the level has to catch up.
class IApplicationService {
public:
    // Raised with `paused` true when the game is paused, for example because its window is minimised, and with false
    // when it resumes. `blocked` is true during a sequence that a pause must not disturb.
    Event<bool /*paused*/, bool /*blocked*/> OnApplicationPaused;
    Event<bool> OnApplicationFocused;
    // Raised after every ad, and when the player is welcomed back after a pause. The level then catches up on the time
    // that it has missed.
    Event<> OnApplicationCatchUp;

protected:
    ~IApplicationService() = default;
};
