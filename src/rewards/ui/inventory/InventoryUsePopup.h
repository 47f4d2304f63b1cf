#pragma once
#include "core/application/InjectFromLevel.h"
#include "rewards/inventory/ItemVariants.h"
#include "ui/api/PopupMessages.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class IActiveCatalogProvider;
class InventoryService;
class InventoryUsePopup;
class Label;
class PooledItems;
class SystemUnlockingService;

// Base class for the views in which the player uses items of one archetype from the bag. A view is active while such an
// item is selected.
class BaseInventoryUseView : public Component {
public:
    virtual ItemArchetype SupportedArchetype() const = 0;
    virtual void OnClose() {}
    // Handles a tap outside the panel. Returns false to close the bag.
    virtual bool TryUseOffPanelClick() { return false; }

    void SetContent(const BaseItemVariant& displayVariant, std::optional<GridVector> targetPos);
    void RefreshDisplay();
    std::optional<GridVector> TargetPos() const { return _targetPos; }
    void UI_ShowStore();
    Event<> OnCloseDisplay;

protected:
    virtual void ResetContent() {}
    virtual void RefreshSpecialisedDisplay() = 0;
    int Owned() const;

    Ref<AddressableImage> _iconDisplay;
    Ref<Label> _quantityDisplay;
    Ref<SceneObject> _storeButton;
    const BaseItemVariant* _displayVariant = nullptr;
    std::optional<GridVector> _targetPos;

private:
    InjectFromLevel<InventoryService> _inventoryService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

// The tab of one item in the bag.
class InventoryDisplayTab : public Component {
public:
    void SetContent(const BaseItemVariant& variant, int quantity);
    void SetVisualSelection(bool selected) { _selectedLook->setActive(selected); }
    void UI_Select() { OnSelectDisplay(*DisplayVariant); }

    const BaseItemVariant* DisplayVariant = nullptr;
    Callback<const BaseItemVariant&> OnSelectDisplay;

protected:
    Ref<AddressableImage> _iconImage;
    Ref<Label> _quantityDisplay;
    Ref<SceneObject> _selectedLook;
};

// The bag: a tab for each item of the campaign, and the view for using the selected item.
class InventoryUsePopup : public UIPanel_Popup {
public:
    std::optional<UIShowInventoryUsePopupEvent> OnAsked(const UIShowInventoryUsePopupEvent& message);
    void OnShowPopup(const UIShowInventoryUsePopupEvent& message);
    void DisplaySelectedVariant(const BaseItemVariant& variant);
    void UI_TestOffPanelClick();

protected:
    void OnInit() override;
    void OnShowCalled() override { Choose(); }
    void OnHideCalled() override { CloseView(); }

    Ref<PooledItems> _displayTabs;
    std::vector<Ref<BaseInventoryUseView>> _archetypeViews;
    bool _showSingleDisplayTab = false;

private:
    void Choose();
    BaseInventoryUseView* SetEnabledView(ItemArchetype type);
    void CloseView();

    InjectFromLevel<InventoryService> _inventoryService;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
    UIShowInventoryUsePopupEvent _request;
    Ref<BaseInventoryUseView> _activeView;
};
