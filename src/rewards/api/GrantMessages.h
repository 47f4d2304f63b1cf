#pragma once
#include "engine/base/callback.h"
#include "rewards/api/ChestParameters.h"
#include "rewards/api/Copies.h"

// These messages change what the player owns. The change is complete when `publish` returns.

// Rolls and grants `Amount` chests, and shows them on the reward screen.
struct GrantChestEvent : ChestParameters {
    int Amount = 1;
    std::string ForceUnlockCardID = {};  // if set, the reward screen also shows this card being unlocked
    Callback<> OnGranted = {};           // called only if the chests could be granted
    Callback<> OnFinished = {};
};

struct GrantCardsEvent {
    std::vector<CardCopies> AllCardsToGrant;
    bool ForceMainGame = false;  // grants the cards in the main campaign, even during an event
};
struct UpgradeCardEvent {  // does nothing if CardInstance::CanUpgrade returns false
    std::string CardID;
};
struct ManualUnlockCardEvent {
    std::string CardToUnlock;
};

struct GrantTreatBoxEvent {
    ObstacleRewardTypes StatType{};  // identifies the treat box
    bool AdWatched = false;
    bool Upgrade = false;  // instead of granting a new box, adds the ad bonus to an active box that lacks it
};
