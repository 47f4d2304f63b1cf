#include <algorithm>
#include <cmath>

#include "collections/outfits/PetOutfitsService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "events/api/EventsPanelIds.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/ui/bonerace/BoneRaceWidgets.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleSettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

namespace {
// Lists the rewards of the current bone race, one for each bone, and shows which bones have been collected.
class PNL_PetWumbleRewards : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowVudOdudaRewardsPopupEvent&) {
        if (!_raceService) return;
        ShowTrack();
        ShowPet();
        wumbleBonusStats->setActive(false);
        ShowPopup();
    }
    void ToggleToolTip() { wumbleBonusStats->setActive(!wumbleBonusStats->active()); }
    void UI_ShowInfoPopup() { publish(UIShowInfoPopupEvent{.JubbleBoneRaceInfoGroup = true}); }

protected:
    void OnInit() override {
        on([this](const JubbleBoneRaceUpdatedEvent&) {  // the race can end while the popup is open
            if (IsShown() && _raceService) ShowTrack();
        });
    }

    Ref<SceneObject> InactiveStateGroup, activeStateGroup, wumbleBonusStats;
    Ref<CountdownLabel> timeRemainingText, petTimeText;
    Ref<UILocLabelTextMesh> petOutMessage, clearGatesMessage, bonesCollected, petWumbleDirectDmgText,
        petWumbleSplashDmgText;
    Ref<PooledItems> rewardsGroupParent;
    Ref<BoneRaceInactiveElement> boneRaceInactiveElement;
    Ref<AddressableImage> petBackgroundImage, petIconImage;

private:
    void ShowTrack();
    void ShowPet();

    InjectFromLevel<JubbleBoneRaceService> _raceService;
    InjectFromLevel<BoneRaceRewardTrack> _track;
    InjectFromLevel<PetWumbleFactory> _petWumbleFactory;
    InjectFromLevel<PetOutfitsService> _outfits;
};
}  // namespace

CONTENT(PNL_PetWumbleRewards, BASE(UIPanel_Popup), InactiveStateGroup, activeStateGroup, wumbleBonusStats,
        timeRemainingText, petTimeText, petOutMessage, clearGatesMessage, bonesCollected, petWumbleDirectDmgText,
        petWumbleSplashDmgText, rewardsGroupParent, boneRaceInactiveElement, petBackgroundImage, petIconImage,
        ACTION(ToggleToolTip), ACTION(UI_ShowInfoPopup))
OPENED_BY(PNL_PetWumbleRewards, POPUP_PETWUMBLEREWARDS, UIShowVudOdudaRewardsPopupEvent)

void PNL_PetWumbleRewards::ShowTrack() {
    const JubbleBonesSaveData& race = _raceService->Race();
    InactiveStateGroup->setActive(!race.PetActive);
    activeStateGroup->setActive(race.PetActive);
    petOutMessage->Set(LocID(_track->Next() ? "Info_Bones" : "Bones_AllFound"));
    petTimeText->object().setActive(!race.IsPaused());
    // While there are bones left to find, the countdown ends no later than the race, even if the pet stays longer.
    const DateTime petEnd = _raceService->GetPetExpireTime();
    petTimeText->CountTo(_track->Next() ? std::min(petEnd, race.RaceExpireDateTime) : petEnd);
    boneRaceInactiveElement->UpdateState(race.GatesActivated, race.RequiredGatesToActivated);
    boneRaceInactiveElement->object().setActive(!_raceService->IsPetExpected());
    const std::string gatesLeft = std::to_string(race.RequiredGatesToActivated - race.GatesActivated);
    clearGatesMessage->Set(_raceService->IsPetExpected() ? LocStruct(LocID("Bones_PetIsComing"))
                                                         : LocStruct(LocID("Bones_GatesToClear"), {gatesLeft}));
    bonesCollected->SetTextDirectly(std::to_string(race.JubbleBonesCollected));
    timeRemainingText->CountTo(race.RaceExpireDateTime);
    int bone = 0;
    rewardsGroupParent->Fill(_track->Rewards(),
                             [&](PetRaceRewardUI& tile, const std::shared_ptr<const RewardData>& reward) {
                                 ++bone;
                                 tile.SetRewardData(reward, bone, bone <= race.JubbleBonesCollected);
                             });
}

void PNL_PetWumbleRewards::ShowPet() {
    const auto percent = [](float share) { return format("{}%", Truncate<int>(std::ceil(share * 100))); };
    petWumbleDirectDmgText->SetTextDirectly(percent(_petWumbleFactory->Settings()._baseBonusDmgMultiplier));
    petWumbleSplashDmgText->SetTextDirectly(percent(_petWumbleFactory->Settings()._baseSplashDmgMultiplier));
    const PetOutfitInstance* outfit = _outfits->SelectedPetOutfit();
    if (!outfit) logError("[PNL_PetWumbleRewards] Unable to find the active pet outfit data for display");
    petBackgroundImage->SetSprite(outfit ? outfit->Data.PanelBackgroundIconAddress : "");
    petIconImage->SetSprite(outfit ? outfit->Data.OutfitIconAddress : "");
}
