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
struct UpgradeMetaWumbleEvent {  // upgrades the Wumble by one level, if the player can pay for it
    std::string CampaignID;
    ElementId MetaWumbleID;
};

struct MetaWumblesUpdatedEvent {};        // the Wumbles' copies, levels or marks as new may have changed
struct MetaWumblesStatesUpdatedEvent {};  // which Wumbles are locked, collectible or active may have changed
struct MetaWumbleUpgradedEvent {          // also sent when the Wumble becomes active, with level 1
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
    std::string Value;       // takes the place of [0] in ValueMeaning
};
struct UIShowMetaWumbleUpgradePopupEvent {  // the Wumble has its new level already
    ElementId WumbleID;
    Callback<> OnFinished;
};
struct UIShowMagicObstaclePopupEvent {
    GridVector IdPos;
};
struct UIShowMetaWumbleBackFillPopupEvent {  // presents the granted gift for levels played before the game had Wumbles
    std::vector<std::string> Portraits;      // the portraits of the Wumbles in the gift
    RewardResultsList Rewards;
};

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
