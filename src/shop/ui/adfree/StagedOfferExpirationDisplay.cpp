#include "shop/ui/adfree/StagedOfferExpirationDisplay.h"

#include "core/time/ITimeService.h"
#include "engine/base/game.h"
#include "engine/base/log.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/staged/StagedOfferService.h"
#include "shop/ui/StorePrice.h"

CONTENT(StagedOfferExpirationDisplay, _discountDisplay, _priceDisplay, _timerUpdateFrequency)

void StagedOfferExpirationDisplay::Awake() {
    on([this](const StagedOfferUpdatedEvent& update) {
        if (running() && _offer && update.OfferId == _offer->Id) ForceRefresh();
    });
}

void StagedOfferExpirationDisplay::SetOffer(const IAPStagedOffer* offer, const IAPData& otherwise) {
    _offer = offer;
    _undiscounted = &otherwise;
    ForceRefresh();
}

void StagedOfferExpirationDisplay::ForceRefresh() {
    if (!_undiscounted) return;
    const auto active = _offer ? _stagedOfferService->TryGetActiveStage(*_offer) : std::nullopt;
    const IProductOfferStage* stage = active ? active->AsProductStage() : nullptr;
    const auto since = stage ? _stagedOfferService->TryGetDiscounted(*_offer, *stage) : std::nullopt;
    _offerActive = active.has_value();
    _updateTimer = 0;
    _priceUpdate = {};
    _discountDisplay.Show({});
    _priceDisplay->Show(_undiscounted->ProductId());
    _offerStageExpiration = since ? *since + stage->NotificationPeriod() : DateTime();
    if (since) _priceUpdate = UpdatePrices();
}

void StagedOfferExpirationDisplay::Update() {
    if (!_offerActive || (_updateTimer += Game::current().frameTime()) < _timerUpdateFrequency) return;
    _updateTimer = 0;
    if (_offerStageExpiration < _timeService->Now()) ForceRefresh();
}

Task<> StagedOfferExpirationDisplay::UpdatePrices() {
    const IAPData* product = _stagedOfferService->TryGetActiveStageProduct(*_offer);
    if (!product) {
        logError("[StagedOfferExpirationDisplay] Failed to retrieve the active product for '{}'", _offer->ToString());
        co_return;
    }
    co_await _iapService->WaitForStore();
    const std::string baseline = _offer->BaselineProduct->ProductId();
    const auto basePrice = co_await _iapService->GetIAPPrice(baseline);
    const auto price = co_await _iapService->GetIAPPrice(product->ProductId());
    _discountDisplay.Show({.BasePrice = co_await _iapService->GetIAPPriceString(baseline),
                           .Share = Discount::ShareOf(price, basePrice),
                           .Expiration = _offerStageExpiration});
    _priceDisplay->Show(product->ProductId());
}
