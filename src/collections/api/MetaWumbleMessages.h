#pragma once
#include "core/types/StatTypes.h"
#include "rewards/api/Copies.h"

struct GrantMetaWumbleEvent {
    std::string CampaignID;  // empty for the one that is being played
    std::vector<MetaWumbleCopies> AllMetaWumblesToGrant;
};

struct MetaWumblesUpdatedEvent {};
struct MetaWumbleUpgradedEvent {
    ElementId WumbleID;
    int NewLevel = 0;
};

struct UIShowMetaWumbleInfoPopupEvent {
    ElementId MetaWumbleID;
    bool HideLockedState = false, HideUpgradeOption = false;
    std::string CampaignID;  // empty for the one that is being played
};

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
