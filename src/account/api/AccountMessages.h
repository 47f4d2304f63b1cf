#pragma once
#include <string>

#include "engine/base/callback.h"

// The games account that the player wants to link belongs to another game. One of the two will be called.
struct UIAccountAlreadyHasLinkEvent {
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
