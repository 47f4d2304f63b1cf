#include "collections/api/PetOutfitReward.h"

#include <algorithm>

#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardPetOutfit::GetRewardAnalytics(int) const { return RewardReport({{"id", PetOutfitID}, {"value", 1}}); }

namespace {
class PetOutfitKind : public GrantableRewardKind<RewardPetOutfit, PetOutfitRewardResults> {
    void Prepare(PetOutfitRewardResults& results, const RewardPetOutfit& reward, const RewardSourcePosition&,
                 Scope&) const override {
        results.PetOutfitID = reward.PetOutfitID;
    }
    void Give(PetOutfitRewardResults&, const RewardPetOutfit& reward, const RewardGrantOptions&,
              Scope&) const override {
        if (reward.IsGrant) publish(GrantNewPetOutfitEvent{reward.PetOutfitID});
    }
    void Check(const RewardPetOutfit& reward, Scope& scope) const override {
        const auto& groups = scope.get<ConfigService>().GetGlobalConfig<PetOutfitSettings>().AllPetGroups;
        const auto hasIt = [&](const Asset<PetOufitGroupData>& group) {
            return std::ranges::count(group->AllPetOutfits, reward.PetOutfitID, &Asset<PetOutfitData>::name) > 0;
        };
        if (std::ranges::none_of(groups, hasIt)) throw Error("there is no outfit '{}'", reward.PetOutfitID);
    }
    LocID Title(const RewardPetOutfit&, std::string_view) const override { return LocID("Outfit_New"); }
};
const PetOutfitKind petOutfitKind;
}  // namespace
