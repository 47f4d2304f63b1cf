#include "shop/offers/OfferSeller.h"

#include <algorithm>
#include <utility>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/text/DateText.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/offers/OffersService.h"
#include "shop/offers/StartedOfferChains.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/web/XsollaService.h"

OfferSeller::OfferSeller() {
    on(&OfferSeller::CountPurchase);
    on([this](const GetSaveDataEvent& sections) { _scheduled = sections.GetSaveData<ScheduledOfferSaveData>(); });
}

static ProductParameters ParametersOf(const OfferPurchaseRequest& purchase) {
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

static void ReportOfferClaim(const OfferPurchaseRequest& purchase, int stageIndex) {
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

// Reports a purchase that cost no real money.
static void ReportOfferTransaction(const OfferPurchaseRequest& purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    publish(TransactionAnalyticEvent{
        .TransactionClassification = TransactionClassificationTypes::FromOffers,
        .TransactionMethod = TransactionMethodTypes::SINK,
        .ProductDetails = {.ProductRef = StoreProductRef{purchase.Offer->OfferID()}, .IAPData = &product},
        .ProductParameters = ParametersOf(purchase),
        .PricePaid = CurrencyAmounts(product.CurrencyCost, product.CurrencyCostAmount)});
}

void OfferSeller::BuyIAP(const OfferPurchaseRequest& purchase) {
    const int remaining = purchase.Offer->GetRemainingPurchases(purchase.Index);
    if (remaining <= 0 || !purchase.Offer->AnyRemainingOffersAvailable()) return;
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    ReportOfferClaim(purchase, _campaignProgress->CurrentRewardProgressionLevel());
    switch (product.OfferPurchaseType) {
        case OfferPurchaseTypes::IAP: return run(BuyInStore(purchase));
        case OfferPurchaseTypes::Xsolla:
            return run(_xsollaService->BuyOnXsolla(product, purchase.SourceID, purchase.Offer->OfferID()));
        case OfferPurchaseTypes::Free:
        case OfferPurchaseTypes::AdWatch: {  // the ad has already been watched
            const SaveTransaction save("OfferPurchased " + purchase.Offer->OfferID());
            GrantAndCount(purchase);
            return ReportOfferTransaction(purchase);
        }
        case OfferPurchaseTypes::Currency:
            if (!CheckCanBuy(purchase)) return;
            _awaitingConfirmation = purchase;
            return publish(UIShowPurchaseConfirmationPopupEvent{
                callback(&OfferSeller::PurchaseConfirmed), purchase.CostAmount, purchase.Offer->OfferData->OfferTitle,
                remaining, product.PurchaseLimit, &product});
        default: throw Error("An offer cannot be sold as {}", enumName(product.OfferPurchaseType));
    }
}

// Buys the sub-offer in the platform's store. On delivery, CountPurchase counts the purchase, in the same save as the
// rewards.
Task<> OfferSeller::BuyInStore(OfferPurchaseRequest purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    ProductParameters parameters = ParametersOf(purchase);
    parameters.sku = product.ProductId();
    co_await _iapService->PurchaseItem(product, {.sourcePosition = purchase.SourcePosition,
                                                 .classification = TransactionClassificationTypes::FromOffers,
                                                 .productParameters = parameters,
                                                 .OnPurchaseSuccessFul = purchase.OnPurchased});
}

bool OfferSeller::CheckCanBuy(const OfferPurchaseRequest& purchase) {
    const IAPData& product = purchase.Offer->SubOffer(purchase.Index);
    if (_playerCurrencies->CanAfford(product.CurrencyCost, product.CurrencyCostAmount)) return true;
    publish(UIShowNotEnoughGemsPopupEvent{
        .GemsNeeded = product.CurrencyCostAmount - _playerCurrencies->GetCurrency(product.CurrencyCost),
        .PurchaseSource = purchase.SourceID});
    return false;
}

void OfferSeller::PurchaseConfirmed() {
    const std::optional<OfferPurchaseRequest> purchase = std::exchange(_awaitingConfirmation, {});
    if (!purchase || !CheckCanBuy(*purchase)) return;
    const IAPData& product = purchase->Offer->SubOffer(purchase->Index);
    const SaveTransaction save("OfferPurchased " + purchase->Offer->OfferID());
    ReportOfferTransaction(*purchase);
    _playerCurrencies->Purchase(product.CurrencyCost, product.CurrencyCostAmount,
                                callback([this, paid = &*purchase] { GrantAndCount(*paid); }));
}

void OfferSeller::GrantAndCount(const OfferPurchaseRequest& purchase) {
    _granter->GrantIAP(purchase.Offer->SubOffer(purchase.Index), {.grantingType = RewardGrantingTypes::MultiReward});
    OfferPurchased(purchase.Offer, purchase.Index);
    purchase.OnPurchased();
}

void OfferSeller::OfferPurchased(SharedOffer offer, int index) {
    offer->IncrementOfferPurchased(index);
    if (!offer->AnyRemainingOffersAvailable()) _offersService->RemoveOffer(offer);
    publish(OfferPurchasedEvent());
    _offersService->AnnounceAndSave("OfferPurchased " + offer->OfferID());
}

// Returns the index of the sub-offer that sells this product, or nullopt if it is not available. Tiered offers sell
// their sub-offers in any order, other offers only the next one.
static std::optional<int> PlaceOf(const std::string& iapID, const OfferInstance& offer) {
    for (int index = 0; index < offer.SubOfferCount(); ++index) {
        if (offer.GetRemainingPurchases(index) <= 0) continue;
        if (offer.SubOffer(index).name() == iapID) return index;
        if (offer.OfferData->OfferType != OfferTypes::TieredOffer) break;
    }
    return {};
}

// Counts a delivered purchase towards its offer. A purchase that the game did not request names no offer, so it counts
// towards the first offer that sells the product.
void OfferSeller::CountPurchase(const PurchaseDeliveredEvent& purchase) {
    const auto isMeant = [&](const std::string& offerID) { return purchase.OfferID.value_or(offerID) == offerID; };
    for (const SharedOffer& offer : _offersService->LiveOffers()) {
        if (!isMeant(offer->OfferID())) continue;
        if (const auto place = PlaceOf(purchase.IAPID, *offer)) return OfferPurchased(offer, *place);
    }
    const auto count = [&](const Saved<OfferSaveData>& record) {
        const Asset<OfferData> data = isMeant(record->OfferID) ? OfferData::Find(record->OfferID) : Asset<OfferData>();
        if (!data) return false;
        OfferInstance resting(*data, record, false, *_timeService, *_activeCampaign);
        const auto place = PlaceOf(purchase.IAPID, resting);
        if (place) resting.IncrementOfferPurchased(*place);
        return place.has_value();
    };
    if (std::ranges::any_of(_offersService->AllRecords(), count)) return;
    // The offer may have expired before the purchase arrived.
    const Records<OfferSaveData>& expired = _scheduled->ExpiredScheduledOffers;
    const auto latest = std::ranges::find_if(expired.rbegin(), expired.rend(), count);
    if (latest != expired.rend()) _chains->End(**latest);
}
