#pragma once
#include "presentation/api/InputBlocks.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;
struct UIShowUnclaimedRewardsPopupEvent;

// Asks whether the player really wants to leave a level in which rewards or a race still wait.
class UnclaimedRewardsPopup : public UIPanel_Popup, public OpenedBy<UIShowUnclaimedRewardsPopupEvent> {
public:
    void OnShowPopup(const UIShowUnclaimedRewardsPopupEvent& message) override;
    void UI_ProgressToNextTown();
    void UI_Close();

protected:
    void OnTurnOn() override;
    void OnHidden() override { _touchBlock = {}; }

    Ref<UILocLabelTextMesh> titleText;
    Ref<SceneObject> unclaimedRewardTextGroup, unclaimedRewardImage, coopRaceActiveTextGroup, coopRaceActiveImage;

private:
    Callback<> _confirm;
    InputBlockerHolder _touchBlock;
};
