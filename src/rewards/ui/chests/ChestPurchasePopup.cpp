#include "rewards/ui/chests/ChestPurchasePopup.h"

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "engine/canvas/button.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/ThemedHeadings.h"
#include "ui/widgets/buttons/ButtonColor.h"

CONTENT(ChestPurchasePopup, BASE(UIPanel_Popup), chestContentsPreviewUI, costTextEnough, costButton, titleHeaderUI,
        ACTION(UI_BuyChest))
OPENED_BY(ChestPurchasePopup, POPUP_SHOP_CHEST_PURCHASE, UIShowChestPurchasePopupEvent)

static constexpr double SecondsBeforeBuying = 0.5;

void ChestPurchasePopup::OnShowPopup(const UIShowChestPurchasePopupEvent& offer) {
    _offer = offer;
    chestContentsPreviewUI->ShowChestContentsForCurrentStage(
        offer.ChestType, _playerDataService->CurrentRewardProgressionLevel(), offer.ChestRewardOverride);
    costTextEnough->Set(ChestPriceText(offer.GemCost, offer.IsFree));
    SetButtonColor(*costButton, offer.IsFree ? ButtonColor::Green : ButtonColor::Pink);
    titleHeaderUI->Refresh();
    ShowPopup({.ClearQueue = true});
    _allowing = AllowPurchasing();
}

Task<> ChestPurchasePopup::AllowPurchasing() {
    costButton->setInteractable(_canPurchase = false);
    co_await seconds(SecondsBeforeBuying);
    costButton->setInteractable(_canPurchase = true);
}

void ChestPurchasePopup::OnHideCalled() {
    _allowing = {};
    _canPurchase = false;
}

void ChestPurchasePopup::UI_BuyChest() {
    if (!_canPurchase) return;
    if (_offer.IsFree) return Grant();
    const double cost = _offer.GemCost;
    if (!_playerDataService->CanAfford(CurrencyTypes::Gem, cost)) {
        return publish(
            UIShowNotEnoughGemsPopupEvent{.GemsNeeded = cost - _playerDataService->GetCurrency(CurrencyTypes::Gem),
                                          .PurchaseSource = "ChestPurchasePopup"});
    }
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromStore,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .TransactionCategory = TransactionCategoryTypes::SOFT,
                                     .ProductDetails = {.ProductRef = _offer.ChestType},
                                     .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, cost)});
    const OneSave save("BuyChest");
    _playerDataService->Purchase(CurrencyTypes::Gem, cost, callback(&ChestPurchasePopup::Grant));
}

void ChestPurchasePopup::Grant() {
    UI_ClosePopup_Cancel();
    publish(GrantChestEvent{.ChestType = _offer.ChestType,
                            .CollectionMethod = ChestCollectionMethodTypes::FromPurchase,
                            .ProgressionLevel = _playerDataService->CurrentRewardProgressionLevel(),
                            .ChestOverrideName = _offer.ChestRewardOverride});
}
