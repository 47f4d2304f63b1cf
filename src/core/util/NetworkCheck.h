#pragma once
#include "engine/base/task.h"

struct InternetNotReachableEvent {};

// Tracks whether the network is reachable. This game's services run on the same machine, so the network counts as
// reachable unless a test changes that.
class NetworkCheck : public LivingObject {
public:
    bool Reachable = true;

    // Waits up to five seconds for the network, and returns whether it is reachable. If it is not and `triggerPopup` is
    // set, publishes InternetNotReachableEvent, which opens a popup.
    Task<bool> CheckNetworkReachable(bool triggerPopup);

private:
    Task<> TriggerEvent();
};
