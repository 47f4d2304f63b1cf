#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ConfigService;
class PlayerCurrencies;
class StorePrice;
class UILocLabelTextMesh;
class XsollaService;
struct IAPData;

// The button that buys a sub-offer (widget shop/offers/BuyButton): gold for money, pink for gems, green for what is
// free or costs another currency. It follows the player's balance. What is paid with a video has an AdButtonUI instead.
class OfferPriceButton : public Component {
public:
    void Show(const IAPData& product);
    std::string PriceText() const;  // the price as it is shown

protected:
    void Awake() override;
    void OnEnable() override { FollowBalance(); }

    Ref<StorePrice> _money;
    Ref<UILocLabelTextMesh> _moneyText, _otherText;
    // Whether the button refuses a price that the player cannot afford. A price in gems is never refused, as gems can
    // be bought.
    bool _refusesUnaffordable = true;

private:
    void FollowBalance();
    void ShowCurrencyPrice();

    Inject<ConfigService> _configService;
    Inject<PlayerCurrencies> _playerCurrencies;
    InjectFromLevel<XsollaService> _webShop;
    const IAPData* _product = nullptr;
};
