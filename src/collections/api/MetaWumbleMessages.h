#pragma once
#include "core/text/LocID.h"
#include "core/types/GridVector.h"
#include "core/types/Rarities.h"
#include "engine/base/task.h"
#include "rewards/api/Copies.h"
#include "rewards/api/RewardResultsList.h"

// In these messages, an empty CampaignID means the current campaign.

struct GrantMetaWumbleEvent {
    std::string CampaignID;
    std::vector<MetaWumbleCopies> AllMetaWumblesToGrant;
};
struct UpgradeMetaWumbleEvent {  // upgrades the Wumble by one level, if the player can afford it
    std::string CampaignID;
    ElementId MetaWumbleID;
};

struct MetaWumblesUpdatedEvent {};        // sent when copies, levels or "new" flags may have changed
struct MetaWumblesStatesUpdatedEvent {};  // sent when Wumbles may have been locked, unlocked or activated
struct MetaWumbleUpgradedEvent {          // also sent when the Wumble is activated, with NewLevel 1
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
    std::string UrlAddress;  // the address of the prefab that previews the ability
    LocID ValueMeaning;      // empty when the ability has no value to explain
    std::string Value;       // replaces [0] in ValueMeaning
};
struct UIShowMetaWumbleUpgradePopupEvent {  // sent after the Wumble has levelled up
    ElementId WumbleID;
    Callback<> OnFinished;
};
struct UIShowMagicObstaclePopupEvent {
    GridVector IdPos;
};
struct UIShowMetaWumbleBackFillPopupEvent {  // presents the retroactive gift, which was already granted
    std::vector<std::string> Portraits;      // portraits of the Wumbles in the gift
    RewardResultsList Rewards;
};

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
