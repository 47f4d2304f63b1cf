#pragma once
#include "core/application/FromLevel.h"
#include "rewards/ui/inventory/SkippablePopup.h"

class AddressableImage;
class ItemDisplayService;
class UILocLabelTextMesh;
struct UIShowConsumableGainedPopupEvent;

// Presents items that were just bought or won.
class ConsumableGainedPopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowConsumableGainedPopupEvent& message);

protected:
    Ref<AddressableImage> _iconDisplay;
    Ref<UILocLabelTextMesh> _titleDisplay, _descriptionDisplay;
    float _animationEndBufferPeriod = 3;

private:
    Task<> ShowAnimationAsync(RunNumber run, Callback<> onComplete);

    FromLevel<ItemDisplayService> _itemDisplay;
};
