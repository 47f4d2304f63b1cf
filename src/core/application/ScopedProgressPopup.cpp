#include "core/application/ScopedProgressPopup.h"

#include <utility>

#include "account/api/AccountMessages.h"
#include "core/application/ApplicationService.h"

ScopedProgressPopup::ScopedProgressPopup()
    : _wasBlocked(std::exchange(*ApplicationService::BlockApplicationChanges, true)) {
    publish(UIShowIAPPurchaseInProgressPopupEvent());
}

ScopedProgressPopup::~ScopedProgressPopup() {
    publish(UIHideIAPPurchaseInProgressPopupEvent());
    if (!_wasBlocked) ApplicationService::BlockApplicationChanges = false;
}
