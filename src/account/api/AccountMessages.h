#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// Summary of a saved game, shown when the player has to choose between two.
struct SavedGameSummary {
    int Quarry = 0;  // counted from 1; 0 if nothing is known about the game
    double Gems = 0;
    DateTime LastPlayed;
    bool IsFurtherThan(const SavedGameSummary& other) const {
        return Quarry != other.Quarry ? Quarry > other.Quarry : Gems > other.Gems;
    }
};

// Asks the player to choose between the local and the cloud save, because the account to be linked already belongs to
// another saved game. Calls the callback of the chosen save.
struct UIAccountAlreadyHasLinkEvent {
    SavedGameSummary Local, Cloud;
    Callback<> OnLocalSaveSelected, OnCloudSaveSelected;
};

// These events show and hide the popup that blocks the screen while the game waits for the store or the backend.
struct UIShowIAPPurchaseInProgressPopupEvent {};
struct UIHideIAPPurchaseInProgressPopupEvent {};

struct UIShowCreditsEvent {};

struct SurveyCompletedEvent {
    std::string SurveyId;
};

// When this device switches to another player, these preferences store the previous player's id and the time of the
// switch. A later start reports the switch to analytics.
inline constexpr const char* LinkSourceKey = "ACCOUNT_LINK_SOURCE_ID";
inline constexpr const char* LinkTimeKey = "ACCOUNT_LINK_TIMESTAMP";
