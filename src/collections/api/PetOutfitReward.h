#pragma once
#include "rewards/api/RewardResults.h"

struct RewardPetOutfit : RewardOfKind<RewardTypes::PetOutfit> {
    std::string PetOutfitID;
    bool IsGrant = false;  // else it is only shown
    FIELDS(PetOutfitID, IsGrant)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct PetOutfitRewardResults : RewardResults {
    std::string PetOutfitID;
};
