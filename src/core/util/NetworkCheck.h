#pragma once
#include "engine/base/task.h"

struct InternetNotReachableEvent {};

// Says whether the network can be reached. What this game talks to lives on the same machine, so it can, unless a test
// or a tester says otherwise.
class NetworkCheck : public Living {
public:
    bool Reachable = true;

    // Gives it five seconds to come back. When it does not, the player may be told.
    Task<bool> CheckNetworkReachable(bool triggerPopup);

private:
    Task<> TriggerEvent();
};
