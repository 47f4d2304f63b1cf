// The two steps that the bone race adds to the reward screen.
#include "engine/animation/motions.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "events/api/PetRaceRewards.h"
#include "events/ui/bonerace/BoneRaceWidgets.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenPieces.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// Shows how long the pet will dig, and why: a new bone was found, all bones are found, or gates or gems woke the pet.
class VudOdudaBoneUncoveredUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool) override {
        const auto& uncovered = dynamic_cast<const PetRaceBoneUncoveredResults&>(results);
        publish(JubbleBoneNewBoneFoundAudioEvent());
        uncoverBoneTitle->Set(LocID(uncovered.News == PetRaceNews::NewBone         ? "Bones_UncoveredTitle"
                                    : uncovered.News == PetRaceNews::AllBonesFound ? "Bones_AllFound"
                                                                                   : "Bones_AwakeTitle"));
        bone->setActive(uncovered.News == PetRaceNews::NewBone);
        uncoverBoneMessage->Set({LocID("Bones_Uncovered"), {uncovered.NewPetTimer}});
        ShowPetIn(*rawPetImage, WorkerAnimationParameters::REWARDCLAIM, "VudOdudaBoneUncoveredUI.Setup");
    }
    void CleanUpSequence() override { rawPetImage->Clear(); }

protected:
    Ref<UILocLabelTextMesh> uncoverBoneTitle, uncoverBoneMessage;
    Ref<SceneObject> bone;
    Ref<CharacterImage> rawPetImage;
};

// Shows that the player has opened another of the gates needed to bring the pet back.
class VudOdudaGateClearedUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool) override {
        const auto& gates = dynamic_cast<const PetRaceGateClearedRewardResults&>(results);
        boneRaceInactiveElement->UpdateState(gates.OldGates, gates.TotalGates);
        ShowPetIn(*rawPetImage, WorkerAnimationParameters::REWARDCLAIM, "VudOdudaGateClearedUI.Setup");
        _counting = CountGate(gates.NewGates, gates.TotalGates);
    }
    void CleanUpSequence() override { rawPetImage->Clear(); }

protected:
    Ref<BoneRaceInactiveElement> boneRaceInactiveElement;
    Ref<ParticleSystem> particleImage;
    Ref<CharacterImage> rawPetImage;

private:
    Task<> CountGate(int opened, int total) {
        co_await seconds(1);
        publish(JubbleBoneRaceCheckpointIncrementedAudioEvent());
        boneRaceInactiveElement->UpdateState(opened, total);
        if (!object().activeInHierarchy()) co_return;
        particleImage->play();
        punchScale(*this, boneRaceInactiveElement->object());
    }

    Task<> _counting;
};
}  // namespace

CONTENT(VudOdudaBoneUncoveredUI, uncoverBoneTitle, uncoverBoneMessage, bone, rawPetImage)
CONTENT(VudOdudaGateClearedUI, boneRaceInactiveElement, particleImage, rawPetImage)
