#pragma once
#include "engine/base/living.h"

// Reminds the player of events. There are none yet.
class LTEReminderBadgeService : public Living {
public:
    void CheckLTESpecialHasStartedPopup() {}
};
