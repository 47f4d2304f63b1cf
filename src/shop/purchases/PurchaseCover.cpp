#include "shop/purchases/PurchaseCover.h"

#include <utility>

#include "account/api/AccountMessages.h"
#include "core/application/ApplicationService.h"

PurchaseCover::PurchaseCover() : _wasBlocked(std::exchange(*ApplicationService::BlockApplicationChanges, true)) {
    publish(UIShowIAPPurchaseInProgressPopupEvent());
}

PurchaseCover::~PurchaseCover() {
    publish(UIHideIAPPurchaseInProgressPopupEvent());
    if (!_wasBlocked) ApplicationService::BlockApplicationChanges = false;
}
