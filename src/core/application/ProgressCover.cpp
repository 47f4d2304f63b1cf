#include "core/application/ProgressCover.h"

#include <utility>

#include "account/api/AccountMessages.h"
#include "core/application/ApplicationService.h"

ProgressCover::ProgressCover() : _wasBlocked(std::exchange(*ApplicationService::BlockApplicationChanges, true)) {
    publish(UIShowIAPPurchaseInProgressPopupEvent());
}

ProgressCover::~ProgressCover() {
    publish(UIHideIAPPurchaseInProgressPopupEvent());
    if (!_wasBlocked) ApplicationService::BlockApplicationChanges = false;
}
