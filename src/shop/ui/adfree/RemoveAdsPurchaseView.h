#pragma once
#include "engine/base/scope.h"
#include "shop/ui/adfree/Discount.h"

class ChestCardUI;
class ConfigService;
class StorePrice;
struct IAPData;
struct RewardChest;

// A product that removes the ads, as the popup shows it.
struct RemoveAdsOfferDetails {
    const IAPData* Product = nullptr;  // null when there is nothing to show
    bool OneTimeOffer = false;
    struct Discount Discount;
};

// The body of the popup that removes the ads (widget shop/adfree/View). The popup has several such bodies, and shows
// one of them.
class RemoveAdsPurchaseView : public Component {
public:
    void ShowOffer(const RemoveAdsOfferDetails& offer);
    void ShowChestProbability();

protected:
    Ref<StorePrice> _costText;
    DiscountDisplay _discountDisplay;
    Ref<UILocLabelTextMesh> _exitButtonText, _payoutText;
    Ref<ChestCardUI> _chestCardUI;

private:
    Inject<ConfigService> _configService;
    const RewardChest* _chest = nullptr;
};
