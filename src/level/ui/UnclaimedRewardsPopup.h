#pragma once
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;
struct UIShowUnclaimedRewardsPopupEvent;

// Asks whether the player really wants to leave a level in which rewards or a race still wait.
class UnclaimedRewardsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowUnclaimedRewardsPopupEvent& message);
    void UI_ProgressToNextTown();
    void UI_Close();

protected:
    Ref<UILocLabelTextMesh> titleText;
    Ref<SceneObject> unclaimedRewardTextGroup, unclaimedRewardImage, coopRaceActiveTextGroup, coopRaceActiveImage;

private:
    Callback<> _confirm;
};
