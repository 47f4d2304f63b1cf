#pragma once
#include "engine/base/living.h"

// The magic Wumbles that the player collects. There are none yet.
class MetaWumbleService : public Living {
public:
    void TryBackFillData() {}  // once, for levels that were played before there were any
};
