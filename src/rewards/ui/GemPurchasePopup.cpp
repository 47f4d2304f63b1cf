#include "rewards/ui/GemPurchasePopup.h"

#include <utility>

#include "engine/canvas/button.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(GemPurchasePopup, BASE(UIPanel_Popup), costButton)

void GemPurchasePopup::OnInit() { PaidButton::On(*costButton); }

void GemPurchasePopup::ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product,
                                      double cost) {
    publish(TransactionAnalyticEvent{.TransactionClassification = classification,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .TransactionCategory = TransactionCategoryTypes::SOFT,
                                     .ProductDetails = {.ProductRef = std::move(product)},
                                     .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, cost)});
}
