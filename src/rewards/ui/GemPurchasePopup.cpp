#include "rewards/ui/GemPurchasePopup.h"

#include <utility>

#include "core/save/PlayerCurrencies.h"
#include "engine/canvas/button.h"
#include "shop/api/NotEnoughMessages.h"

CONTENT(GemPurchasePopup, BASE(UIPanel_Popup), costButton, _purchaseBufferPeriod)

void GemPurchasePopup::ShowForSale() {
    ShowPopup();
    if (_purchaseBufferPeriod > 0) _buffer = WaitOutBuffer();
}

Task<> GemPurchasePopup::WaitOutBuffer() {
    costButton->setInteractable(false);
    co_await seconds(_purchaseBufferPeriod);
    costButton->setInteractable(true);
}

bool GemPurchasePopup::HasGemsOrAsksForMore(double cost, const std::string& source) {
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
