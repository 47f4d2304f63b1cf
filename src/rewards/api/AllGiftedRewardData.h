#pragma once
#include "core/save/data/SerializedRewardData.h"

// A gift from the game's operators.
struct AllGiftedRewardData {
    std::string ShowPopup;    // "True" or "False"
    std::string GiftMessage;  // the key of a text
    std::vector<SerializedRewardData> RemoteRewardData;
    FIELDS(ShowPopup, GiftMessage, RemoteRewardData)
};

// Whoever hears it takes the gift from the backend's service at once: afterwards it is gone.
struct UIShowGiftingPopupEvent {};
