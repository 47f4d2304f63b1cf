#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "shop/offers/OfferInstance.h"

class CampaignProgress;
class IAPService;
class ITimeService;
class OffersService;
class PlayerCurrencies;
class ProductGranter;
class StartedOfferChains;
class XsollaService;
struct PurchaseDeliveredEvent;

// A view's request to buy one sub-offer.
struct OfferPurchaseRequest {
    SharedOffer Offer;
    int Index = 0;
    Vec3 SourcePosition;     // where its rewards fly from
    std::string CostAmount;  // the price as the view shows it
    std::string SourceID;    // the screen, for analytics
    Callback<> OnPurchased;
};

// Sells sub-offers, and counts them against their limits. A purchase that arrives late counts too. Purchases run
// here, so they survive the view that asked for them.
class OfferSeller : public LivingObject {
public:
    OfferSeller();

    void BuyIAP(const OfferPurchaseRequest& purchase);

private:
    Task<> BuyInStore(OfferPurchaseRequest purchase);
    bool CheckCanBuy(const OfferPurchaseRequest& purchase);  // may open the popup for missing gems
    void PurchaseConfirmed();
    void GrantAndCount(const OfferPurchaseRequest& purchase);
    void OfferPurchased(SharedOffer offer, int index);
    void CountPurchase(const PurchaseDeliveredEvent& purchase);

    Inject<IAPService> _iapService;
    Inject<ProductGranter> _granter;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<OffersService> _offersService;
    Inject<StartedOfferChains> _chains;
    InjectFromLevel<XsollaService> _xsollaService;
    Saved<ScheduledOfferSaveData> _scheduled;
    std::optional<OfferPurchaseRequest> _awaitingConfirmation;
};
