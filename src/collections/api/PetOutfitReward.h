#pragma once
#include "rewards/api/RewardResults.h"

struct RewardPetOutfit : RewardOfKind<RewardTypes::PetOutfit> {
    std::string PetOutfitID;
    bool IsGrant = false;  // if false, the reward shows the outfit but does not give it
    FIELDS(PetOutfitID, IsGrant)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct PetOutfitRewardResults : RewardResults {
    std::string PetOutfitID;
};
