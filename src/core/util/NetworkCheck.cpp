#include "core/util/NetworkCheck.h"

Task<bool> NetworkCheck::CheckNetworkReachable(bool triggerPopup) {
    for (int i = 0; i < 10 && !Reachable; ++i) co_await seconds(0.5);
    if (!Reachable && triggerPopup) run(TriggerEvent());
    co_return Reachable;
}

Task<> NetworkCheck::TriggerEvent() {
    co_await seconds(0.1);
    publish(InternetNotReachableEvent{});
}
