#pragma once
#include "level/workers/WorkerAnimationParameters.h"

// What the pet's animator understands besides that of a worker.
struct PetWumbleAnimationParameters : WorkerAnimationParameters {
    static constexpr NameHash ISACTIVE = "PetActive", PATWUMBLE = "PatWumble";
    static constexpr NameHash JUMPONBOARD = "JumpOnBoard", JumpToMapTypeSelect = "JumpToMapTypeSelect";  // 0 to 2
    static constexpr NameHash IDLEFIDGET = "IdleFidget", OUTLOOKIDLE = "OutlookIdleSelector";            // 1 to 3
};
