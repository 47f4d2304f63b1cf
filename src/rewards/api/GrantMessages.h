#pragma once
#include "engine/base/callback.h"
#include "rewards/api/ChestToOpen.h"
#include "rewards/api/Copies.h"

// Requests to give the player something. Each is done when `publish` returns.

// Rolls and grants so many chests, and shows them on the reward screen.
struct GrantChestEvent : ChestToOpen {
    int Amount = 1;
    std::string ForceUnlockCardID = {};  // shown as unlocked after the chest
    Callback<> OnFinished = {};
};

struct GrantCardsEvent {
    std::vector<CardCopies> AllCardsToGrant;
    bool ForceMainGame = false;  // also while an event is played
};
struct UpgradeCardEvent {  // does nothing unless the player can pay for it
    std::string CardID;
};
struct ManualUnlockCardEvent {
    std::string CardToUnlock;
};

struct GrantTreatBoxEvent {
    ObstacleRewardTypes StatType{};  // which box
    bool AdWatched = false;
    bool Upgrade = false;  // no new box: a plain one that the player holds gets the video's bonus
};
