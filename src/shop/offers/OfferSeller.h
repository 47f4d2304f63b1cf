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
    Vec3 SourcePosition;     // the view's screen position
    std::string CostAmount;  // the price as displayed
    std::string SourceID;    // where the purchase was started, for analytics
    Callback<> OnPurchased;
};

// Sells sub-offers, and counts purchases against their limits, even if they arrive late. Purchases run here so that
// they outlive the view that requested them.
class OfferSeller : public LivingObject {
public:
    OfferSeller();

    void BuyIAP(const OfferPurchaseRequest& purchase);

private:
    Task<> BuyInStore(OfferPurchaseRequest purchase);
    bool CheckCanBuy(const OfferPurchaseRequest& purchase);  // if not affordable, opens the "not enough gems" popup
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
