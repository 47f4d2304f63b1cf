#pragma once
#include "engine/base/callback.h"

// Tells what happens to the program while it runs.
class IApplicationService {
public:
    // Called when the game is paused (true), for example as its window is minimised, and when it goes on (false).
    // `blocked` is true during a sequence that a pause must not disturb.
    Event<bool /*paused*/, bool /*blocked*/> OnApplicationPaused;
    Event<bool> OnApplicationFocused;
    // Called when the level has stood still for some time, for example during an advertisement, and has to catch up.
    // The code that lets the level go on has to call this event.
    Event<> OnApplicationCatchUp;

protected:
    ~IApplicationService() = default;
};
