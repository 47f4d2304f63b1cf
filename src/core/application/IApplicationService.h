#pragma once
#include "engine/base/callback.h"

// Tells what happens to the program while it runs.
class IApplicationService {
public:
    // Minimised (true) or back again. `blocked` says that a sequence runs which must not be disturbed by that.
    Event<bool /*paused*/, bool /*blocked*/> OnApplicationPaused;
    Event<bool> OnApplicationFocused;
    // Time has passed in which the level stood still, during an advertisement for example. Whoever ends that calls it.
    Event<> OnApplicationCatchUp;

protected:
    ~IApplicationService() = default;
};
