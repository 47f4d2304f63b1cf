#pragma once
#include "engine/living.h"

// Reminds the player of events. There are none yet.
class LTEReminderBadgeService : public Living {
public:
    void CheckLTESpecialHasStartedPopup() {}
};
