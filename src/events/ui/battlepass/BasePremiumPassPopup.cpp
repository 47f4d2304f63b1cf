#include "events/ui/battlepass/BasePremiumPassPopup.h"

#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/util/ClassName.h"
#include "engine/base/log.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/BattlePassService.h"
#include "localisation/LocManager.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"

void BasePremiumPassPopup::OnInit() {
    on([this](const ActiveScopeDisposedEvent&) {
        if (IsShown()) UI_ClosePopup_Cancel();
    });
}

void BasePremiumPassPopup::OnTurnOn() {
    _interactionStateHolder = _gameStateService->GetInteractionStateHolder();
    if (_pass && _pass->FindTheme()) Fill();
}

void BasePremiumPassPopup::Buy(const IAPData& product, Callback<> onSuccess) {
    if (!_purchase.running()) _purchase = Purchase(&product, onSuccess);
}

Task<> BasePremiumPassPopup::Purchase(const IAPData* product, Callback<> onSuccess) {
    const PurchaseContext context{
        .sourcePosition = object().position(),
        .productParameters = {.sku = product->ProductId(),
                              .name = LocManager::GetTextViaLocHashID(product->DisplayName, LocLanguages::English),
                              .category = "",
                              .source = std::string(PanelId().ToString())},
        .forceMainGame = true,
        .OnPurchaseSuccessFul = onSuccess};
    // Only a warning, because the usual cause is that the player cancelled.
    if (!co_await _iapService->PurchaseItem(*product, context))
        logWarning("[{}] Failed to purchase '{}'", ClassName(typeid(*this)), product->name());
}

void BasePremiumPassPopup::SendClaimAnalytics(const std::string& offerId, bool purchased) const {
    ClaimAnalyticEvent claim =
        _payout->ClaimReport(_pass->SaveData().BattlePassTheme, offerId, {{"subOfferId", offerId}});
    claim.ClaimSourceParameters.set("popUpEngagement", purchased ? "PURCHASED" : "CLOSED");
    publish(claim);
}
