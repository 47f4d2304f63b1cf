#pragma once
#include "rewards/api/RewardResults.h"

// Wumble rewards: copies of a Wumble, and the reward-screen steps that show a Wumble becoming active or collectible.

struct RewardSpecificMetaWumble : RewardOfKind<RewardTypes::SpecificMetaWumble> {
    explicit RewardSpecificMetaWumble(ElementId id = {}, int amount = 0) : MetaWumbleID(id), Amount(amount) {}
    ElementId MetaWumbleID;
    int Amount;
    FIELDS(MetaWumbleID, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};

struct RewardMetaWumbleActivation : RewardOfKind<RewardTypes::MetaWumbleActivationUI> {};
struct RewardMetaWumbleActivationResults : RewardResults {
    ElementId MetaWumbleActivated;
};

struct RewardMetaWumbleUnlock : RewardOfKind<RewardTypes::MetaWumbleUnlock> {};
struct RewardMetaWumbleUnlockResults : RewardResults {
    bool ShowLevelUnlocked = false;
    int levelUnlocked = 0;
    ElementId WumbleID;
    FIELDS(ShowLevelUnlocked, levelUnlocked, WumbleID)
};
