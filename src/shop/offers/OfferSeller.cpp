#include "shop/offers/OfferSeller.h"

#include <utility>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveHolds.h"
#include "core/text/DateText.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/web/XsollaService.h"

OfferSeller::OfferSeller() {
    on([this](const PendingPurchaseGrantedEvent& granted) { CountPurchaseOf(granted.IAPID, granted.OfferID); });
    on([this](const XsollaIAPPurchasedEvent& purchased) {
        const bool isFromTheShop = purchased.OfferID && purchased.OfferID->empty();
        if (!isFromTheShop) CountPurchaseOf(purchased.IAPID, purchased.OfferID.value_or(""));
    });
}

static ProductParameters ParametersOf(const OfferPurchase& purchase) {
    const OfferData& offer = *purchase.Offer->OfferData;
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    return {.name = offer.name(),
            .category = std::string(enumName(offer.OfferType)),
            .source = purchase.SourceID,
            .Duration = ToGeneralString(offer.ExpireInHours * 3600),
            .Limit = std::to_string(product.PurchaseLimit),
            .ExpirationType = offer.IsTimed       ? "Timed"
                              : offer.IsTiedToLTE ? "LTE"
                                                  : "None",
            .AvailableTime = ToUnixTimeStampString(purchase.Offer->SaveData->OfferStartDate),
            .SubOfferPlacement = std::to_string(purchase.Index),
            .SubOfferID = product.name()};
}

static void ReportOfferClaim(const OfferPurchase& purchase, int stageIndex) {
    const OfferInstance& offer = *purchase.Offer;
    const IAPData& product = offer.SubOffer(purchase.Index);
    const IAPData* next = purchase.Index + 1 < offer.SubOfferCount() ? &offer.SubOffer(purchase.Index + 1) : nullptr;
    ClaimAnalyticEvent claim{.ClaimSource = purchase.SourceID, .ClaimSourceParameters = Json::object()};
    Json& parameters = claim.ClaimSourceParameters;
    parameters.set("posIndex", std::to_string(purchase.Index));
    parameters.set("offerName", product.name());
    parameters.set("offerType", std::string(enumName(product.OfferPurchaseType)));
    parameters.set("activeOfferSeconds", ToGeneralString(offer.GetActiveInSeconds()));
    parameters.set("nextOffer", next ? format("{} | {}", next->name(), enumName(next->OfferPurchaseType)) : "");
    int number = 0;
    for (const RewardHolder& reward : product.AllRewards)
        claim.Rewards.set(format("r{}", ++number), reward.RewardData->GetRewardAnalytics(stageIndex));
    publish(claim);
}

// Of all that costs no money.
static void ReportOfferTransaction(const OfferPurchase& purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    publish(TransactionAnalyticEvent{
        .TransactionClassification = TransactionClassificationTypes::FromOffers,
        .TransactionMethod = TransactionMethodTypes::SINK,
        .ProductDetails = {.ProductRef = StoreProductRef{purchase.Offer->OfferID()}, .IAPData = &product},
        .ProductParameters = ParametersOf(purchase),
        .PricePaid = CurrencyAmounts(product.CurrencyCost, product.CurrencyCostAmount)});
}

void OfferSeller::BuyIAP(const OfferPurchase& purchase) {
    const int remaining = purchase.Offer->GetRemainingPurchases(purchase.Index);
    if (remaining <= 0 || !purchase.Offer->AnyRemainingOffersAvailable()) return;
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    ReportOfferClaim(purchase, _playerLevels->CurrentRewardProgressionLevel());
    switch (product.OfferPurchaseType) {
        case OfferPurchaseTypes::IAP: return run(BuyInStore(purchase));
        case OfferPurchaseTypes::Xsolla:
            return run(_xsollaService->BuyOnXsolla(product, purchase.SourceID, purchase.Offer->OfferID()));
        case OfferPurchaseTypes::Free:
        case OfferPurchaseTypes::AdWatch: {  // the video was the view's business
            const OneSave save("OfferPurchased " + purchase.Offer->OfferID());
            GrantAndCount(purchase);
            return ReportOfferTransaction(purchase);
        }
        case OfferPurchaseTypes::Currency:
            if (!CheckAffordable(purchase)) return;
            _awaitingConfirmation = purchase;
            return publish(UIShowPurchaseConfirmationPopupEvent{
                callback(&OfferSeller::PurchaseConfirmed), purchase.CostAmount, purchase.Offer->OfferData->OfferTitle,
                remaining, product.PurchaseLimit});
        default: throw Error("An offer cannot be sold as {}", enumName(product.OfferPurchaseType));
    }
}

// The count happens inside the delivery, so one save has the rewards and the count, or neither.
Task<> OfferSeller::BuyInStore(OfferPurchase purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    ProductParameters parameters = ParametersOf(purchase);
    parameters.sku = product.ProductId();
    const auto onDelivered = callback([this, bought = &purchase] {
        bought->OnPurchased();
        OfferPurchased(bought->Offer, bought->Index);
    });
    co_await _iapService->PurchaseItem(product, {.sourcePosition = purchase.SourcePosition,
                                                 .classification = TransactionClassificationTypes::FromOffers,
                                                 .productParameters = parameters,
                                                 .OnPurchaseSuccessFul = onDelivered});
}

bool OfferSeller::CheckAffordable(const OfferPurchase& purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    if (_playerCurrencies->CanAfford(product.CurrencyCost, product.CurrencyCostAmount)) return true;
    publish(UIShowNotEnoughGemsPopupEvent{
        .GemsNeeded = product.CurrencyCostAmount - _playerCurrencies->GetCurrency(product.CurrencyCost),
        .PurchaseSource = purchase.SourceID});
    return false;
}

void OfferSeller::PurchaseConfirmed() {
    const std::optional<OfferPurchase> purchase = std::exchange(_awaitingConfirmation, {});
    if (!purchase || !CheckAffordable(*purchase)) return;
    const IAPData& product = purchase->Offer->SubOffer(purchase->Index);
    const OneSave save("OfferPurchased " + purchase->Offer->OfferID());
    ReportOfferTransaction(*purchase);
    _playerCurrencies->Purchase(product.CurrencyCost, product.CurrencyCostAmount,
                                callback([this, paid = &*purchase] { GrantAndCount(*paid); }));
}

void OfferSeller::GrantAndCount(const OfferPurchase& purchase) {
    _iapService->GrantIAP(purchase.Offer->SubOffer(purchase.Index), {.grantingType = RewardGrantingTypes::MultiReward});
    OfferPurchased(purchase.Offer, purchase.Index);
    purchase.OnPurchased();
}

void OfferSeller::OfferPurchased(SharedOffer offer, int index) {
    offer->IncrementOfferPurchased(index);
    if (!offer->AnyRemainingOffersAvailable()) _offersService->RemoveOffer(offer);
    publish(OfferPurchasedEvent());
    _offersService->AnnounceAndSave("OfferPurchased " + offer->OfferID());
}

// For a purchase that arrives late. One that was not ordered in this game names no offer, and counts for the first that
// sells its product. A chain is bought in order; of tiers, any one.
void OfferSeller::CountPurchaseOf(const std::string& iapID, const std::string& offerID) {
    for (const SharedOffer& offer : _offersService->AllActiveOffers) {
        if (!offerID.empty() && offer->OfferID() != offerID) continue;
        for (int index = 0; index < offer->SubOfferCount(); ++index) {
            if (offer->GetRemainingPurchases(index) <= 0) continue;
            if (offer->SubOffer(index).name() == iapID) return OfferPurchased(offer, index);
            if (offer->OfferData->OfferType != OfferTypes::TieredOffer) break;
        }
    }
}
