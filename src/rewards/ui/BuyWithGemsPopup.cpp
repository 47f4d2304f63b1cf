#include "rewards/ui/BuyWithGemsPopup.h"

#include <utility>

#include "engine/canvas/button.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(BuyWithGemsPopup, BASE(UIPanel_Popup), costButton)

void BuyWithGemsPopup::OnInit() { PaidButton::On(*costButton); }

void BuyWithGemsPopup::ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product,
                                      double cost) {
    publish(TransactionAnalyticEvent{.TransactionClassification = classification,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .TransactionCategory = TransactionCategoryTypes::SOFT,
                                     .ProductDetails = {.ProductRef = std::move(product)},
                                     .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, cost)});
}
