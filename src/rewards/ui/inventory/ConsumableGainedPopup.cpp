#include "core/application/InjectFromLevel.h"
#include "core/save/data/VariantSet.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/ui/inventory/SkippablePopup.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Presents items that the player has just received.
class ConsumableGainedPopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowConsumableGainedPopupEvent& message);

protected:
    Ref<AddressableImage> _iconDisplay;
    Ref<UILocLabelTextMesh> _titleDisplay, _descriptionDisplay;
    float _animationEndBufferPeriod = 3;

private:
    Task<> ShowAnimationAsync(RunNumber run, Callback<> onComplete);

    InjectFromLevel<ItemDisplayService> _itemDisplay;
};
}  // namespace

CONTENT(ConsumableGainedPopup, BASE(SkippablePopup), _iconDisplay, _titleDisplay, _descriptionDisplay,
        _animationEndBufferPeriod)
OPENED_BY(ConsumableGainedPopup, POPUP_GAINED_CONSUMABLES, UIShowConsumableGainedPopupEvent)

void ConsumableGainedPopup::OnShowPopup(const UIShowConsumableGainedPopupEvent& message) {
    if (!_itemDisplay) {
        throw Error(
            "[ConsumableGainedPopup] Failed to find the IItemDisplayService interface to know how to display the item");
    }
    const std::vector<ElementId> variants(message.VariantIDs.begin(), message.VariantIDs.end());
    const DisplayValues values = _itemDisplay->GetDisplayValues(VariantSet(variants, message.Quantities));
    _iconDisplay->SetSprite(values.Icon);
    _titleDisplay->Set(values.Title);
    _descriptionDisplay->SetTextDirectly(values.DisplayText());
    run(ShowAnimationAsync(BeginRun(), message.OnComplete));
}

Task<> ConsumableGainedPopup::ShowAnimationAsync(RunNumber run, Callback<> onComplete) {
    const CancelToken stage = BeginStage(run);
    co_await PlayAnimationAsync("Gained", stage);
    co_await Linger(_animationEndBufferPeriod, stage);
    onComplete();
    EndRun(run);
}
