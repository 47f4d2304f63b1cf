#pragma once
#include "core/application/InjectFromLevel.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/ui/BuyWithGemsPopup.h"

class ChestContentsPreviewUI;
class StoreService;
class TitleHeaderUI;
class UILocLabelTextMesh;

// Sells a chest for gems, or gives it away.
class ChestPurchasePopup : public BuyWithGemsPopup {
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
    InjectFromLevel<StoreService> _store;
};
