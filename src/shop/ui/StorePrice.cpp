#include "shop/ui/StorePrice.h"

#include <utility>

#include "engine/canvas/button.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/purchases/IAPService.h"

CONTENT(StorePrice, "label", _label)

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

Task<> StorePrice::Ask() { Write(co_await _iapService->GetIAPPriceString(_productId)); }

void StorePrice::Write(const std::string& price) {
    _label->SetTextDirectly(price);
    object().get<Button>()->setInteractable(price != IAPService::NO_PRICE);
}
