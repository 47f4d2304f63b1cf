#pragma once
#include "engine/data/content.h"

// Global settings for the web shop and its reminder.
struct GlobalXsollaSettings : AssetObject {
    bool IsActive = false, ShowBannerInStore = false, AllowPopup = false;
    int GemsNeededToShowPopup = 0;  // gems that the player must spend at once to trigger the reminder
    // How many times the player must dismiss the "not enough gems" popup to trigger the reminder.
    int NotEnoughGemsPopupCounterAmount = 0;
    int PopupCooldownInMins = 0, PopupDelayInSeconds = 0;
    std::string WebHookAddress;
};
