#include "events/ui/battlepass/PremiumPassPopup.h"

#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/util/ClassName.h"
#include "engine/base/log.h"
#include "events/battlepass/BattlePassClaims.h"
#include "events/battlepass/BattlePassService.h"
#include "localisation/LocManager.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"

void PremiumPassPopup::OnInit() {
    on([this](const ActiveScopeDisposedEvent&) {
        if (IsShown()) UI_ClosePopup_Cancel();
    });
}

void PremiumPassPopup::OnTurnOn() {
    _interactionStateHolder = _gameStateService->GetInteractionStateHolder();
    if (_pass && _pass->FindTheme()) Fill();
}

void PremiumPassPopup::Buy(const IAPData& product, Callback<> onSuccess) {
    if (!_purchase.running()) _purchase = Purchase(&product, onSuccess);
}

Task<> PremiumPassPopup::Purchase(const IAPData* product, Callback<> onSuccess) {
    const PurchaseRequest request{
        .sourcePosition = object().position(),
        .productParameters = {.sku = product->ProductId(),
                              .name = LocManager::GetTextViaLocHashID(product->DisplayName, LocLanguages::English),
                              .category = "",
                              .source = std::string(PanelId().ToString())},
        .forceMainGame = true,
        .OnPurchaseSuccessFul = onSuccess};
    // Usually the player has cancelled, so this is no error.
    if (!co_await _iapService->PurchaseItem(*product, request))
        logWarning("[{}] Failed to purchase '{}'", ClassName(typeid(*this)), product->name());
}

void PremiumPassPopup::SendClaimAnalytics(const std::string& offerId, bool purchased) const {
    ClaimAnalyticEvent claim =
        _claims->ClaimReport(_pass->SaveData().BattlePassTheme, offerId, {{"subOfferId", offerId}});
    claim.ClaimSourceParameters.set("popUpEngagement", purchased ? "PURCHASED" : "CLOSED");
    publish(claim);
}
