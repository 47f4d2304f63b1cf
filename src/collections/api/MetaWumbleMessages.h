#pragma once
#include "core/text/LocID.h"
#include "core/types/GridVector.h"
#include "core/types/Rarities.h"
#include "engine/base/task.h"
#include "rewards/api/Copies.h"
#include "rewards/api/RewardResultsList.h"

// An empty CampaignID means the campaign that is being played.

struct GrantMetaWumbleEvent {
    std::string CampaignID;
    std::vector<MetaWumbleCopies> AllMetaWumblesToGrant;
};
struct UpgradeMetaWumbleEvent {  // by one level, if the player can pay for it
    std::string CampaignID;
    ElementId MetaWumbleID;
};

struct MetaWumblesUpdatedEvent {};        // copies or levels
struct MetaWumblesStatesUpdatedEvent {};  // one has become collectible or active
struct MetaWumbleUpgradedEvent {          // to level 1 when it becomes active
    ElementId WumbleID;
    int NewLevel = 0;
};

struct UIShowMetaWumbleInfoPopupEvent {
    ElementId MetaWumbleID;
    bool HideLockedState = false, HideUpgradeOption = false;
    std::string CampaignID;
};
struct UIShowAbilityInfoPopupEvent {
    LocID Title, Description;
    std::string UrlAddress;  // of the template that previews it
    LocID ValueMeaning;      // or none
    std::string Value;       // its [0]
};
struct UIShowMetaWumbleUpgradePopupEvent {  // its level has risen already
    ElementId WumbleID;
    Callback<> OnFinished;
};
struct UIShowMagicObstaclePopupEvent {
    GridVector IdPos;
};
struct UIShowMetaWumbleBackFillPopupEvent {  // the gift for earlier levels is the player's now, and wants to be seen
    std::vector<std::string> Portraits;      // of the Wumbles in it
    RewardResultsList Rewards;
};

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
