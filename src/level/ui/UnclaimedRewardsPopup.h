#pragma once
#include "core/types/GridVector.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class UILocLabelTextMesh;
struct UIShowUnclaimedRewardsPopupEvent;

// Asks whether the player really wants to leave a level in which rewards or a race still wait, and leads to the first
// reward.
class UnclaimedRewardsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowUnclaimedRewardsPopupEvent& message);
    void UI_ProgressToNextTown();
    void UI_Stay();
    void UI_Leave() override;

protected:
    Ref<UILocLabelTextMesh> titleText;
    Ref<SceneObject> unclaimedRewardTextGroup, hiddenRewardTextGroup, coopRaceActiveTextGroup, coopRaceActiveImage;
    std::vector<Ref<AddressableImage>> unclaimedRewardImages;  // for as many kinds

private:
    Callback<> _confirm;
    std::optional<GridVector> _firstUnclaimed;
};
