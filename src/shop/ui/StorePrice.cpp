#include "shop/ui/StorePrice.h"

#include <utility>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/purchases/IAPProduct.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/PlatformStore.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(StorePrice, "label", _label, "subscriptionText", _subscriptionText)

void StorePrice::Awake() { PaidButton::On(*object().get<Button>()); }

void StorePrice::Show(std::string productId) {
    _productId = std::move(productId);
    Write(IAPService::NO_PRICE);
    _asking = Ask();
}

void StorePrice::ShowText(const std::string& price) {
    _productId.clear();
    _asking = {};
    Write(price);
}

void StorePrice::OnEnable() {
    if (!_productId.empty()) _asking = Ask();
}

Task<> StorePrice::Ask() {
    co_await _iapService->WaitForStore();
    Write(co_await _iapService->GetIAPPriceString(_productId));
    const IAPProduct* product = _store->GetProduct(_productId);
    if (_subscriptionText && product && product->productType == ProductType::Subscription)
        _label->Set({_subscriptionText, {_label->TextMesh().text()}});
}

void StorePrice::Write(const std::string& price) {
    _label->SetTextDirectly(price);
    object().get<Button>()->setInteractable(price != IAPService::NO_PRICE);
}
