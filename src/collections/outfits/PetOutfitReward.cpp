// A reward that is an outfit of the pet.
#include "collections/api/PetOutfitReward.h"

#include "collections/api/PetOutfitMessages.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardPetOutfit::GetRewardAnalytics(int) const { return RewardReport({{"id", PetOutfitID}, {"value", 1}}); }

namespace {
class PetOutfitKind : public RewardKindOf<RewardPetOutfit, PetOutfitRewardResults> {
    void Prepare(PetOutfitRewardResults& results, const RewardPetOutfit& reward, const RewardOrigin&,
                 Scope&) const override {
        results.PetOutfitID = reward.PetOutfitID;
    }
    void Give(PetOutfitRewardResults&, const RewardPetOutfit& reward, const RewardGrant&, Scope&) const override {
        if (reward.IsGrant) publish(GrantNewPetOutfitEvent{reward.PetOutfitID});
    }
    LocID Title(const RewardPetOutfit&, std::string_view) const override { return LocID("Outfit_New"); }
};
const PetOutfitKind petOutfitKind;
}  // namespace
