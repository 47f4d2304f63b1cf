#pragma once
#include "ui/panels/UIPanel.h"

class ChestContentsPreviewUI;
class TitleHeaderUI;
struct UIShowChestInfoPopupEvent;

// Says what a chest holds that cannot be opened yet.
class ChestInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowChestInfoPopupEvent& chest);

protected:
    Ref<ChestContentsPreviewUI> chestContentsPreviewUI;
    Ref<TitleHeaderUI> titleHeaderUI;
};
