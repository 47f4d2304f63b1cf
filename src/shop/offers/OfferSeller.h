#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "shop/offers/OfferInstance.h"

class IAPService;
class ITimeService;
class OfferChains;
class OffersService;
class PlayerCurrencies;
class PlayerLevels;
class ProductGranter;
class XsollaService;
struct PurchaseDeliveredEvent;

// A view's request to buy one sub-offer.
struct OfferPurchase {
    SharedOffer Offer;
    int Index = 0;
    Vec3 SourcePosition;     // where its rewards fly from
    std::string CostAmount;  // the price as the view shows it
    std::string SourceID;    // the screen, for analytics
    Callback<> OnPurchased;
};

// Sells sub-offers, and counts them against their limits. A purchase that arrives late counts too. Purchases run
// here, so they survive the view that asked for them.
class OfferSeller : public Living {
public:
    OfferSeller();

    void BuyIAP(const OfferPurchase& purchase);

private:
    Task<> BuyInStore(OfferPurchase purchase);
    bool MayBuy(const OfferPurchase& purchase);  // opens the popup for missing gems if the player cannot pay
    void PurchaseConfirmed();
    void GrantAndCount(const OfferPurchase& purchase);
    void OfferPurchased(SharedOffer offer, int index);
    void CountPurchase(const PurchaseDeliveredEvent& purchase);

    Inject<IAPService> _iapService;
    Inject<ProductGranter> _granter;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<OffersService> _offersService;
    Inject<OfferChains> _chains;
    FromLevel<XsollaService> _xsollaService;
    Saved<ScheduledOfferSaveData> _scheduled;
    std::optional<OfferPurchase> _awaitingConfirmation;
};
