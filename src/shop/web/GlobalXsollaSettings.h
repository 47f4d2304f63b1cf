#pragma once
#include "engine/data/content.h"

// The web shop, and when the player is reminded of it. A global setting.
struct GlobalXsollaSettings : AssetObject {
    bool IsActive = false, ShowBannerInStore = false, AllowPopup = false;
    int GemsNeededToShowPopup = 0;  // the player is reminded after spending so many gems at once
    // The player is reminded after leaving the popup for missing gems this many times.
    int NotEnoughGemsPopupCounterAmount = 0;
    int PopupCooldownInMins = 0, PopupDelayInSeconds = 0;
    std::string WebHookAddress;
};
