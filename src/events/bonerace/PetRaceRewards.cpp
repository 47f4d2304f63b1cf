#include "events/api/PetRaceRewards.h"

#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"

namespace {
const DisplayableRewardKind<RewardPetRaceGateCleared, PetRaceGateClearedRewardResults> gateClearedKind;
const DisplayableRewardKind<RewardPetRaceBoneUncovered, PetRaceBoneUncoveredResults> boneUncoveredKind;

class BoneRewardedKind : public DisplayableRewardKind<RewardPetRaaceBone, PetRaceBoneRewardedResults> {
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const PetRaceBoneRewardedResults> bone) const override {
        screen.Boards().WonWithBones(bone->ShowBoneReward ? std::optional(bone->BoneCounter) : std::nullopt);
        return screen.ShowOnlyBoards();
    }
};
const BoneRewardedKind boneRewardedKind;
}  // namespace
