#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "rewards/inventory/ItemVariants.h"

class AddressableImage;
class IActiveCatalogProvider;
class InventoryLimitTestService;
class InventoryService;
class ItemDisplayService;
class SideButton;
class SystemUnlockingService;

// The side button of the bag. It says what the player holds, and has a mark when that is more than enough.
class UIInventoryButton : public Component {
public:
    void RefreshDisplay();
    void UI_ShowPopup();

protected:
    void Awake() override;
    void OnEnable() override { RefreshDisplay(); }

    ItemArchetype _displayArchetype = ItemArchetype::None;  // None is all of them
    Ref<SideButton> _button;
    Ref<AddressableImage> _targetVariantIconDisplay;
    LocID _targetVariantNoItemsText;

private:
    Task<> RefreshNextFrame();

    FromLevel<SystemUnlockingService> _unlocks;
    FromLevel<InventoryService> _inventoryService;
    FromLevel<IActiveCatalogProvider> _catalogProvider;
    FromLevel<InventoryLimitTestService> _limits;
    FromLevel<ItemDisplayService> _itemDisplay;
    Task<> _refreshing;
};
