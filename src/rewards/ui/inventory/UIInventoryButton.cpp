#include "core/application/InjectFromLevel.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/texts.h"
#include "engine/scene/prefab.h"
#include "presentation/input/InputService.h"
#include "rewards/inventory/InventoryLimitTestService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/ItemVariants.h"
#include "ui/api/PopupMessages.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
// The side button that opens the bag. Shows the player's items, and a badge if they exceed a limit.
class UIInventoryButton : public Component {
public:
    void RefreshDisplay();
    void UI_ShowPopup();

protected:
    void Awake() override;
    void OnEnable() override { RefreshDisplay(); }

    ItemArchetype _displayArchetype = ItemArchetype::None;  // None means all archetypes
    Ref<SideButton> _button;
    Ref<AddressableImage> _targetVariantIconDisplay;
    LocID _targetVariantNoItemsText;

private:
    Task<> RefreshNextFrame();

    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<InventoryService> _inventoryService;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
    InjectFromLevel<InventoryLimitTestService> _limits;
    InjectFromLevel<ItemDisplayService> _itemDisplay;
    Task<> _refreshing;
};
}  // namespace

CONTENT(UIInventoryButton, _displayArchetype, _button, _targetVariantIconDisplay, _targetVariantNoItemsText,
        ACTION(UI_ShowPopup))

void UIInventoryButton::Awake() {
    on([this](const InventoryUpdatedEvent&) { _refreshing = RefreshNextFrame(); });
    on([this](const SystemsUpdatedEvent&) { _refreshing = RefreshNextFrame(); });
    on(Texts::current().onLanguageChanged, [this] { _refreshing = RefreshNextFrame(); });
}

Task<> UIInventoryButton::RefreshNextFrame() {
    co_await nextFrame();
    RefreshDisplay();
}

void UIInventoryButton::RefreshDisplay() {
    if (!running() || !_unlocks || !_catalogProvider) return;
    const bool isUnlocked = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Consumables);
    _button->SetLocked(!isUnlocked, _unlocks->GetUnlockLevel(SystemUnlockingTypes::Consumables));

    VariantSet held;
    bool isPastLimit = false;
    for (const BaseItemVariant* item : _catalogProvider->Catalog().Variants()) {
        if (_displayArchetype != ItemArchetype::None && item->Archetype() != _displayArchetype) continue;
        held.Include(item->Id, _inventoryService->CountOf(item->Id));
        isPastLimit = isPastLimit || _limits->WouldPassLimit(item->Id, 0);
    }
    const DisplayValues values = _itemDisplay->GetDisplayValues(held, _displayArchetype);
    const bool isEmpty = held.TotalItems() == 0;
    _targetVariantIconDisplay->SetSprite(values.Icon);
    _targetVariantIconDisplay->object().setActive(!isEmpty);
    if (isEmpty && _targetVariantNoItemsText != LocID())
        _button->SetCaption(LocStruct(_targetVariantNoItemsText));
    else
        _button->SetCaption(values.DisplayText());
    if (isPastLimit && !isEmpty)  // limits count as exceeded until the inventory is loaded
        _button->Badge().ShowNotificationBadgeAsInfo("!");
    else
        _button->Badge().Hide();
}

void UIInventoryButton::UI_ShowPopup() {
    if (InputService::CanTap()) publish(UIShowInventoryUsePopupEvent{.InitialItemArchetype = _displayArchetype});
}
