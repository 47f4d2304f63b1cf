#pragma once
#include "engine/base/scope.h"
#include "shop/ui/adfree/Discount.h"

class ChestCardUI;
class ConfigService;
class StorePrice;
struct IAPData;
struct RewardChest;

// What the popup shows about a product that removes ads.
struct RemoveAdsOfferDetails {
    const IAPData* Product = nullptr;  // null when there is nothing to show
    bool OneTimeOffer = false;
    struct Discount Discount;
};

// The content of the "remove ads" popup (widget shop/adfree/View). The popup has several of these views, and shows one
// at a time.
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
