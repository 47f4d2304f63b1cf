#pragma once
#include "engine/base/living.h"

// Leads the player through the beginning. There is no tutorial yet.
class FTUEService : public Living {
public:
    static bool FTUEActive() { return false; }
    static void CancelFTUE(bool /*markAsComplete*/, bool /*forceClearActiveFTUE*/) {}
};
