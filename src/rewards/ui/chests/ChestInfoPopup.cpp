#include "engine/scene/prefab.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Previews the contents of a chest. The chest cannot be bought or opened here.
class ChestInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowChestInfoPopupEvent& chest);

protected:
    Ref<ChestContentsPreviewUI> chestContentsPreviewUI;
    Ref<TitleHeaderUI> titleHeaderUI;
};
}  // namespace

CONTENT(ChestInfoPopup, BASE(UIPanel_Popup), chestContentsPreviewUI, titleHeaderUI)
OPENED_BY(ChestInfoPopup, POPUP_CHEST_INFO, UIShowChestInfoPopupEvent)

void ChestInfoPopup::OnShowPopup(const UIShowChestInfoPopupEvent& chest) {
    chestContentsPreviewUI->ShowChestContentsForCurrentStage(chest);
    titleHeaderUI->Refresh(chest.ConfigID());
    ShowPopup();
}
