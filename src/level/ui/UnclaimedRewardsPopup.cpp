#include "engine/scene/prefab.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Asks for confirmation before the player leaves a level with unclaimed rewards or a running race. If the player stays,
// the camera moves to the first reward.
class UnclaimedRewardsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowUnclaimedRewardsPopupEvent& message);
    void UI_ProgressToNextTown();
    void UI_Stay();
    void UI_Leave() override;

protected:
    Ref<UILocLabelTextMesh> titleText;
    Ref<SceneObject> unclaimedRewardTextGroup, hiddenRewardTextGroup, coopRaceActiveTextGroup, coopRaceActiveImage;
    std::vector<Ref<AddressableImage>> unclaimedRewardImages;  // icons of the unclaimed rewards, one for each kind

private:
    Callback<> _confirm;
    std::optional<GridVector> _firstUnclaimed;
};
}  // namespace

CONTENT(UnclaimedRewardsPopup, BASE(UIPanel_Popup), titleText, unclaimedRewardTextGroup, hiddenRewardTextGroup,
        unclaimedRewardImages, coopRaceActiveTextGroup, coopRaceActiveImage, ACTION(UI_ProgressToNextTown),
        ACTION(UI_Stay))
OPENED_BY(UnclaimedRewardsPopup, POPUP_UNCLAIMEDREWARDS, UIShowUnclaimedRewardsPopupEvent)

void UnclaimedRewardsPopup::OnShowPopup(const UIShowUnclaimedRewardsPopupEvent& message) {
    _confirm = message.OnConfirm;
    _firstUnclaimed = message.FirstUnclaimed;
    for (size_t i = 0; i < unclaimedRewardImages.size(); ++i) {
        const bool isNeeded = i < message.UnclaimedIcons.size();
        unclaimedRewardImages[i]->object().setActive(isNeeded);
        if (isNeeded) unclaimedRewardImages[i]->SetSprite(message.UnclaimedIcons[i]);
    }
    const bool isOnlyTheRace = message.HasCoopRaceActive && !message.HasUnclaimedRewards;
    titleText->Set(LocID(isOnlyTheRace ? "Unclaimed_RaceTitle_oc0abjs" : "Unclaimed_Title_mgeevta"));
    unclaimedRewardTextGroup->setActive(message.HasUnclaimedRewards && !message.MustBeDugOut);
    hiddenRewardTextGroup->setActive(message.HasUnclaimedRewards && message.MustBeDugOut);
    coopRaceActiveTextGroup->setActive(message.HasCoopRaceActive);
    coopRaceActiveImage->setActive(!message.HasUnclaimedRewards);
    ShowPopup();
}

void UnclaimedRewardsPopup::UI_ProgressToNextTown() {
    _confirm();
    UI_Leave();
}

void UnclaimedRewardsPopup::UI_Stay() {
    UI_Leave();
    if (!_firstUnclaimed) return;
    publish(MoveCameraToPosEvent{.Pos = *_firstUnclaimed, .Center = true});
    publish(StayedForRewardEvent{*_firstUnclaimed});
}

void UnclaimedRewardsPopup::UI_Leave() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    UI_ClosePopup_Cancel();
}
