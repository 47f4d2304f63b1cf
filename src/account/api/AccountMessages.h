#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// Describes one of two games between which the player has to choose.
struct SavedGameSummary {
    int Quarry = 0;  // counted from 1; 0 when nothing is known of the game
    double Gems = 0;
    DateTime LastPlayed;
    bool IsFurtherThan(const SavedGameSummary& other) const {
        return Quarry != other.Quarry ? Quarry > other.Quarry : Gems > other.Gems;
    }
};

// Lets the player choose between two games, because the games account that is to be linked belongs to another game. The
// choice runs one of the callbacks.
struct UIAccountAlreadyHasLinkEvent {
    SavedGameSummary Local, Cloud;
    Callback<> OnLocalSaveSelected, OnCloudSaveSelected;
};

// The first of these events covers the screen while the player has to wait for the store or the backend. The second
// uncovers the screen.
struct UIShowIAPPurchaseInProgressPopupEvent {};
struct UIHideIAPPurchaseInProgressPopupEvent {};

struct UIShowCreditsEvent {};

struct SurveyCompletedEvent {
    std::string SurveyId;
};

// When a device changes to another player, these preferences keep the old player's id and the time of the change. A
// later start reports the change to analytics.
inline constexpr const char* LinkSourceKey = "ACCOUNT_LINK_SOURCE_ID";
inline constexpr const char* LinkTimeKey = "ACCOUNT_LINK_TIMESTAMP";
