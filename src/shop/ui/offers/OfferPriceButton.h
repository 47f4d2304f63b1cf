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

// The button that buys a sub-offer (widget shop/offers/BuyButton): gold for real money, pink for gems, and green for
// free offers and other currencies. It updates with the player's balance. Sub-offers that cost an ad use AdButtonUI
// instead.
class OfferPriceButton : public Component {
public:
    void Show(const IAPData& product);
    std::string PriceText() const;  // the price as displayed

protected:
    void Awake() override;
    void OnEnable() override { FollowBalance(); }

    Ref<StorePrice> _money;
    Ref<UILocLabelTextMesh> _moneyText, _otherText;
    // Whether the button is disabled if the player cannot afford the price. Gem prices never disable it, because the
    // player can buy gems.
    bool _refusesUnaffordable = true;

private:
    void FollowBalance();
    void ShowCurrencyPrice();

    Inject<ConfigService> _configService;
    Inject<PlayerCurrencies> _playerCurrencies;
    InjectFromLevel<XsollaService> _webShop;
    const IAPData* _product = nullptr;
};
