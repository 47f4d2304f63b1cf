#pragma once
#include "core/save/data/SerializedRewardData.h"

// A gift from the game's operators.
struct AllGiftedRewardData {
    std::string ShowPopup;    // "True" or "False"
    std::string GiftMessage;  // localisation key
    std::vector<SerializedRewardData> RemoteRewardData;
    FIELDS(ShowPopup, GiftMessage, RemoteRewardData)
};

// Delivers the pending gift from the game's operators, if there is one.
struct UIShowGiftingPopupEvent {};
