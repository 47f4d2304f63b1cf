#pragma once
#include "engine/base/task.h"

struct InternetNotReachableEvent {};

// Says whether the network can be reached. The services of this game run on the same machine, so the network counts as
// reachable unless a test or a tester changes that.
class NetworkCheck : public LivingObject {
public:
    bool Reachable = true;

    // Waits up to five seconds until the network can be reached, and returns whether it can. If it cannot and
    // `triggerPopup` is set, the player is told.
    Task<bool> CheckNetworkReachable(bool triggerPopup);

private:
    Task<> TriggerEvent();
};
