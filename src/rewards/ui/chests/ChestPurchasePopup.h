#pragma once
#include "engine/base/scope.h"
#include "rewards/api/ChestPopupMessages.h"
#include "ui/panels/UIPanel.h"

class Button;
class ChestContentsPreviewUI;
class IPlayerDataService;
class TitleHeaderUI;
class UILocLabelTextMesh;

// Sells a chest for gems, or gives it away. Its button wakes up late, so that the tap that opened it cannot buy.
class ChestPurchasePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowChestPurchasePopupEvent& offer);
    void UI_BuyChest();

protected:
    void OnHideCalled() override;

    Ref<ChestContentsPreviewUI> chestContentsPreviewUI;
    Ref<UILocLabelTextMesh> costTextEnough;
    Ref<Button> costButton;
    Ref<TitleHeaderUI> titleHeaderUI;

private:
    Task<> AllowPurchasing();
    void Grant();

    Inject<IPlayerDataService> _playerDataService;
    UIShowChestPurchasePopupEvent _offer;
    Task<> _allowing;
    bool _canPurchase = false;
};
