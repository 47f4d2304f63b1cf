#include "rewards/ui/chests/ChestPurchasePopup.h"

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "engine/canvas/button.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/refills/StoreService.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/ThemedHeadings.h"
#include "ui/widgets/buttons/ButtonColor.h"

CONTENT(ChestPurchasePopup, BASE(BuyWithGemsPopup), chestContentsPreviewUI, costTextEnough, titleHeaderUI,
        ACTION(UI_BuyChest))
OPENED_BY(ChestPurchasePopup, POPUP_SHOP_CHEST_PURCHASE, UIShowChestPurchasePopupEvent)

void ChestPurchasePopup::OnShowPopup(const UIShowChestPurchasePopupEvent& offer) {
    _offer = offer;
    _offer.ProgressionLevel = _campaignProgress->CurrentRewardProgressionLevel();
    _offer.CollectionMethod = ChestCollectionMethodTypes::FromPurchase;
    chestContentsPreviewUI->ShowChestContentsForCurrentStage(_offer);
    costTextEnough->Set(ChestPriceText(offer.GemCost, offer.IsFree));
    SetButtonColor(*costButton, offer.IsFree ? ButtonColor::Green : ButtonColor::Pink);
    titleHeaderUI->Refresh();
    ShowPopup();
}

void ChestPurchasePopup::UI_BuyChest() {
    if (!IsShown() || !(_offer.IsFree || CheckAffordableInTime(_offer.GemCost, "ChestPurchasePopup"))) return;
    const SaveTransaction save("BuyChest");  // saves the payment, or the used gift, together with the contents
    if (_offer.IsFree) return Grant();
    ReportPurchase(TransactionClassificationTypes::FromStore, _offer.ChestType, _offer.GemCost);
    _playerCurrencies->Purchase(CurrencyTypes::Gem, _offer.GemCost, callback(&ChestPurchasePopup::Grant));
}

void ChestPurchasePopup::Grant() {
    UI_ClosePopup_Cancel();
    if (_offer.IsFree) _store->TakeGiftedChest();
    publish(GrantChestEvent{_offer});
}
