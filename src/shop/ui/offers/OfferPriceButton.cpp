#include "shop/ui/offers/OfferPriceButton.h"

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/text/NumberText.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/ui/StorePrice.h"
#include "shop/web/XsollaService.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/buttons/ButtonColor.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(OfferPriceButton, _money, _moneyText, _otherText, _refusesUnaffordable)

void OfferPriceButton::Awake() {
    PaidButton::On(*_otherText->object().getAbove<Button>());
    on([this](const CurrencyUpdatedEvent&) { FollowBalance(); });
}

// Updates whether the price is shown as affordable. Prices in gems always look the same.
void OfferPriceButton::FollowBalance() {
    if (running() && _product && _product->OfferPurchaseType == OfferPurchaseTypes::Currency &&
        _product->CurrencyCost != CurrencyTypes::Gem)
        ShowCurrencyPrice();
}

void OfferPriceButton::Show(const IAPData& product) {
    _product = &product;
    const OfferPurchaseTypes way = product.OfferPurchaseType;
    Button& other = *_otherText->object().getAbove<Button>();
    _money->object().setActive(way == OfferPurchaseTypes::IAP || way == OfferPurchaseTypes::Xsolla);
    other.object().setActive(way == OfferPurchaseTypes::Currency || way == OfferPurchaseTypes::Free);
    switch (way) {
        case OfferPurchaseTypes::IAP: return _money->Show(product.ProductId());
        case OfferPurchaseTypes::Xsolla: {
            const bool isOpen = _webShop && _webShop->IsAvailable();
            return _money->ShowText(isOpen ? ForPlayers(product.XsollaPrice) : IAPService::NO_PRICE);
        }
        case OfferPurchaseTypes::Currency: return ShowCurrencyPrice();
        default:
            _otherText->Set(LocID("Free_rwygudh"));
            _otherText->TextMesh().setColor(Color());
            other.setInteractable(true);
            SetButtonColor(other, ButtonColor::Green);
    }
}

void OfferPriceButton::ShowCurrencyPrice() {
    const CurrencyTypes currency = _product->CurrencyCost;
    const bool isGems = currency == CurrencyTypes::Gem;
    const bool isAffordable = isGems || _playerCurrencies->CanAfford(currency, _product->CurrencyCostAmount);
    const UICurrency& look = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(currency);
    _otherText->SetTextDirectly(SpriteAssetTypes::GetAtlasSprite(look.CurrencyTextAtlasName) + " " +
                                ToNormalSeparatorString(_product->CurrencyCostAmount));
    _otherText->TextMesh().setColor(isAffordable ? Color()
                                                 : _configService->GetGlobalConfig<UISettings>().NotEnoughColor);
    Button& button = *_otherText->object().getAbove<Button>();
    button.setInteractable(isAffordable || !_refusesUnaffordable);
    SetButtonColor(button, isGems ? ButtonColor::Pink : ButtonColor::Green);
}

std::string OfferPriceButton::PriceText() const {
    return (_money->object().active() ? _moneyText : _otherText)->TextMesh().text();
}
