#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// What a player knows a game by.
struct KnownGame {
    int Quarry = 0;  // from 1; 0 when nothing is known of it
    double Gems = 0;
    DateTime LastPlayed;
    bool IsFurtherThan(const KnownGame& other) const {
        return Quarry != other.Quarry ? Quarry > other.Quarry : Gems > other.Gems;
    }
};

// The games account that the player wants to link belongs to another game. One of the two will be called.
struct UIAccountAlreadyHasLinkEvent {
    KnownGame Local, Cloud;
    Callback<> OnLocalSaveSelected, OnCloudSaveSelected;
};

// Between these two the player can only wait: for a purchase, or for linking an account.
struct UIShowIAPPurchaseInProgressPopupEvent {};
struct UIHideIAPPurchaseInProgressPopupEvent {};

struct UIShowCreditsEvent {};

struct SurveyCompletedEvent {
    std::string SurveyId;
};

// Preferences that tell the next start from which player this device has changed over, and when.
inline constexpr const char* LinkSourceKey = "ACCOUNT_LINK_SOURCE_ID";
inline constexpr const char* LinkTimeKey = "ACCOUNT_LINK_TIMESTAMP";
