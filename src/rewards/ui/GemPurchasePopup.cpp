#include "rewards/ui/GemPurchasePopup.h"

#include <utility>

#include "core/save/PlayerCurrencies.h"
#include "engine/canvas/button.h"
#include "events/api/ILTEService.h"
#include "hud/api/HudPanelIds.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/panels/UIPanelService.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(GemPurchasePopup, BASE(UIPanel_Popup), costButton)

void GemPurchasePopup::OnInit() { PaidButton::On(*costButton); }

bool GemPurchasePopup::MayBuy(double cost, const std::string& source) {
    if (_events && _events->IsTimeUp()) {
        PanelService().HideAllExcept(TollmarkPanelIds::HUD);
        return false;
    }
    if (_playerCurrencies->CanAfford(CurrencyTypes::Gem, cost)) return true;
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = cost - _playerCurrencies->GetCurrency(CurrencyTypes::Gem),
                                          .PurchaseSource = source});
    return false;
}

void GemPurchasePopup::ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product,
                                      double cost) {
    publish(TransactionAnalyticEvent{.TransactionClassification = classification,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .TransactionCategory = TransactionCategoryTypes::SOFT,
                                     .ProductDetails = {.ProductRef = std::move(product)},
                                     .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, cost)});
}
