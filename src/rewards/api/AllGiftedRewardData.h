#pragma once
#include "core/save/data/SerializedRewardData.h"

// A gift from the game's operators.
struct AllGiftedRewardData {
    std::string ShowPopup;    // "True" or "False"
    std::string GiftMessage;  // the key of a text
    std::vector<SerializedRewardData> RemoteRewardData;
    FIELDS(ShowPopup, GiftMessage, RemoteRewardData)
};

// Delivers the gift that waits in the backend's service, and removes it there.
struct UIShowGiftingPopupEvent {};
