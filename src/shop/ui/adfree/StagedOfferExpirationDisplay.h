#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "shop/ui/adfree/Discount.h"

class IAPService;
class ITimeService;
class StagedOfferService;
class StorePrice;
struct IAPData;
struct IAPStagedOffer;

// Shows the active discount of a staged offer: its percentage, the remaining time, and both prices.
class StagedOfferExpirationDisplay : public Component {
public:
    // `offer` may be null. Without a discount, the price of `otherwise` is shown.
    void SetOffer(const IAPStagedOffer* offer, const IAPData& otherwise);
    void ForceRefresh();

protected:
    void Awake() override;
    void OnEnable() override { ForceRefresh(); }
    void Update() override;

    DiscountDisplay _discountDisplay;
    Ref<StorePrice> _priceDisplay;
    float _timerUpdateFrequency = 1;  // seconds between checks for a started or expired discount

private:
    Task<> UpdatePrices();

    Inject<StagedOfferService> _stagedOfferService;
    Inject<IAPService> _iapService;
    Inject<ITimeService> _timeService;
    const IAPStagedOffer* _offer = nullptr;
    const IAPData* _undiscounted = nullptr;
    bool _offerActive = false;
    DateTime _offerStageExpiration;
    double _updateTimer = 0;
    Task<> _priceUpdate;
};
