#include "rewards/ui/inventory/InventoryUsePopup.h"

#include <utility>

#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(BaseInventoryUseView, _iconDisplay, _quantityDisplay, _storeButton, ACTION(UI_ShowStore))
CONTENT(InventoryDisplayTab, _iconImage, _quantityDisplay, _selectedLook, ACTION(UI_Select))
CONTENT(InventoryUsePopup, BASE(UIPanel_Popup), _displayTabs, _archetypeViews, _showSingleDisplayTab,
        ACTION(UI_TestOffPanelClick))
OPENED_BY(InventoryUsePopup, POPUP_INVENTORY_USE, UIShowInventoryUsePopupEvent)

void BaseInventoryUseView::SetContent(const BaseItemVariant& displayVariant, std::optional<GridVector> targetPos) {
    _displayVariant = &displayVariant;
    _targetPos = targetPos;
    _storeButton->setActive(_unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store));
    ResetContent();
}

void BaseInventoryUseView::RefreshDisplay() {
    _iconDisplay->SetSprite(_displayVariant->Icon);
    _quantityDisplay->setText(format("{}", Owned()));
    RefreshSpecialisedDisplay();
}

int BaseInventoryUseView::Owned() const { return _inventoryService->CountOf(_displayVariant->Id); }

void BaseInventoryUseView::UI_ShowStore() {
    OnCloseDisplay();
    publish(UIShowShopEvent{ShopGroups::Consumables});
}

void InventoryDisplayTab::SetContent(const BaseItemVariant& variant, int quantity) {
    DisplayVariant = &variant;
    _iconImage->SetSprite(variant.Icon);
    _quantityDisplay->setText(format("{}", quantity));
}

void InventoryUsePopup::OnInit() {
    on([this](const InventoryUpdatedEvent&) {
        if (_activeView) _activeView->RefreshDisplay();
    });
    for (const auto& view : _archetypeViews) on(view->OnCloseDisplay, [this] { UI_ClosePopup_Cancel(); });
}

// If the bag is already open, a new request only changes the selected item and the targeted obstacle.
std::optional<UIShowInventoryUsePopupEvent> InventoryUsePopup::OnAsked(const UIShowInventoryUsePopupEvent& message) {
    if (!IsShown()) return message;
    _request = message;
    Choose();
    return {};
}

// OnShowCalled selects the item. This also starts a preview in the level, which ends when the popup is hidden.
void InventoryUsePopup::OnShowPopup(const UIShowInventoryUsePopupEvent& message) {
    _request = message;
    ShowPopup();
}

void InventoryUsePopup::Choose() {
    CloseView();
    if (!_catalogProvider) return;
    const ItemCatalog& catalog = _catalogProvider->Catalog();
    const auto& items = catalog.Variants();
    _displayTabs->Fill(items, [this](InventoryDisplayTab& tab, const BaseItemVariant* item) {
        tab.SetContent(*item, _inventoryService->CountOf(item->Id));
        tab.OnSelectDisplay = callback(&InventoryUsePopup::DisplaySelectedVariant);
    });
    _displayTabs->object().setActive(items.size() >= (_showSingleDisplayTab ? 1 : 2));
    if (items.empty()) {
        SetEnabledView(ItemArchetype::None);
        return;
    }
    const BaseItemVariant* wanted = catalog.TryGetFirst(_request.InitialItemArchetype.value_or(ItemArchetype::None));
    DisplaySelectedVariant(wanted ? *wanted : *items.front());
}

void InventoryUsePopup::DisplaySelectedVariant(const BaseItemVariant& variant) {
    for (int i = 0; i < _displayTabs->Count(); ++i) {
        auto& tab = _displayTabs->At<InventoryDisplayTab>(i);
        tab.SetVisualSelection(tab.DisplayVariant == &variant);
    }
    const auto target = _activeView ? _activeView->TargetPos() : _request.TargetPos;
    _activeView = SetEnabledView(variant.Archetype());
    _activeView->SetContent(variant, target);
    _activeView->RefreshDisplay();
}

BaseInventoryUseView* InventoryUsePopup::SetEnabledView(ItemArchetype type) {
    BaseInventoryUseView* enabled = nullptr;
    for (const auto& view : _archetypeViews) {
        const bool fits = view->SupportedArchetype() == type;
        view->object().setActive(fits);
        if (fits) enabled = view.get();
    }
    return enabled;
}

void InventoryUsePopup::UI_TestOffPanelClick() {
    if (!_activeView || !_activeView->TryUseOffPanelClick()) UI_ClosePopup_Cancel();
}

void InventoryUsePopup::CloseView() {
    if (const auto view = std::exchange(_activeView, {})) view->OnClose();
}
