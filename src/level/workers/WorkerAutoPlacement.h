#pragma once
#include "engine/base/living.h"

// While Vize Dozid is active, workers find work and partners by themselves. It is never active yet.
class WorkerAutoPlacement : public Living {
public:
    void TryAutoRepositionWumbles() {}  // something has changed that may call for it
};
