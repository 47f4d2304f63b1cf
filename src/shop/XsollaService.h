#pragma once
#include "engine/base/task.h"

// Purchases in the shop on the web. There is none yet.
class XsollaService : public Living {
public:
    Task<bool> CheckHasRewardToClaim(bool /*refetch*/) { co_return false; }  // shows it if there is one
};
