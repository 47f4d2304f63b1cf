#pragma once
#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Button;
class IAPService;
class PlatformStore;
class UILocLabelTextMesh;

// Shows the price of a store product on the Button of the same object. Without a price, the button shows a dash and is
// disabled. The store is asked again each time the button is shown.
class StorePrice : public Component {
public:
    void Show(std::string productId);
    void ShowText(const std::string& price);  // shows this text as the price, without asking the store

protected:
    void Awake() override;
    void OnEnable() override;

    Ref<UILocLabelTextMesh> _label;
    LocID _subscriptionText;  // price text for subscriptions, with the billing period; [0] is the price

private:
    Task<> Ask();
    void Write(const std::string& price);

    Inject<IAPService> _iapService;
    Inject<PlatformStore> _store;
    std::string _productId;
    Task<> _asking;
};
