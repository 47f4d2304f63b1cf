#pragma once
#include "engine/base/living.h"

// Runs the limited-time event. There are none yet.
class LTEService : public Living {
public:
    void GrantAllLTEFlagRewards() {}  // what the player earned in an event and has not claimed
};
