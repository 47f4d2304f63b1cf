#pragma once
#include "engine/base/callback.h"
#include "rewards/api/ChestParameters.h"
#include "rewards/api/Copies.h"

// Requests to give the player something. Each is done when `publish` returns.

// Rolls and grants `Amount` chests, and shows them on the reward screen.
struct GrantChestEvent : ChestParameters {
    int Amount = 1;
    std::string ForceUnlockCardID = {};  // the card that is shown as unlocked after the chest
    Callback<> OnFinished = {};
};

struct GrantCardsEvent {
    std::vector<CardCopies> AllCardsToGrant;
    bool ForceMainGame = false;  // gives the cards in the main campaign, even while an event is played
};
struct UpgradeCardEvent {  // does nothing unless the player can pay for it
    std::string CardID;
};
struct ManualUnlockCardEvent {
    std::string CardToUnlock;
};

struct GrantTreatBoxEvent {
    ObstacleRewardTypes StatType{};  // says which box is meant
    bool AdWatched = false;
    bool Upgrade = false;  // adds the video's bonus to a plain box that the player holds, and gives no new box
};
