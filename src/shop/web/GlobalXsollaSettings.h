#pragma once
#include "engine/data/content.h"

// The web shop, and when the player is reminded of it. A global setting.
struct GlobalXsollaSettings : AssetObject {
    bool IsActive = false, ShowBannerInStore = false, AllowPopup = false;
    int GemsNeededToShowPopup = 0;            // spent at once
    int NotEnoughGemsPopupCounterAmount = 0;  // offers of gems that were declined
    int PopupCooldownInMins = 0, PopupDelayInSeconds = 0;
    std::string WebHookAddress;
};
