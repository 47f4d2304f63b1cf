#pragma once
#include "core/application/FromLevel.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/ui/GemPurchasePopup.h"

class ChestContentsPreviewUI;
class StoreService;
class TitleHeaderUI;
class UILocLabelTextMesh;

// Sells a chest for gems, or gives it away.
class ChestPurchasePopup : public GemPurchasePopup {
public:
    void OnShowPopup(const UIShowChestPurchasePopupEvent& offer);
    void UI_BuyChest();

protected:
    Ref<ChestContentsPreviewUI> chestContentsPreviewUI;
    Ref<UILocLabelTextMesh> costTextEnough;
    Ref<TitleHeaderUI> titleHeaderUI;

private:
    void Grant();

    UIShowChestPurchasePopupEvent _offer;
    FromLevel<StoreService> _store;
};
