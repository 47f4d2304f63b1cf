#include <algorithm>
#include <utility>

#include "backend/game/TollmarkPlayfabService.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/data/ActiveLTEData.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"

// Debug page that edits the inventory settings, and how many of each item the player has.
class InventoryDebugs : public BaseLevelDebugOptions {
public:
    InventoryDebugs();

private:
    template <class T>
    void SettingField(std::string name, T& setting) {
        field(
            std::move(name), [&setting] { return setting; },
            [this, &setting](T to) {
                if (std::exchange(setting, to) != to) RefreshInventory();
            });
    }
    void RefreshInventory();
    void SetCount(ElementId item, int count);

    Inject<InventoryService> _inventory;
    Inject<IActiveCatalogProvider> _catalog;
};
DEBUG_PAGE(InventoryDebugs, Level)

InventoryDebugs::InventoryDebugs() {
    auto& settings = _configService->GetGlobalConfig<InventorySettings>();
    category("Inventory Options");
    SettingField("UseInstancedInventories", settings.InstanceInventories);
    value("InventoryId",
          [this] { return _inventory->GetPlayerInventory() ? _inventory->GetPlayerInventory()->Id : ""; });
    SettingField("TestGroup", settings.TestGroup);

    std::vector<const BaseItemVariant*> items = _catalog->Catalog().Variants();
    std::ranges::sort(items, {}, &BaseItemVariant::name);
    for (const BaseItemVariant* item : items) {
        const ElementId id = item->Id;
        field(
            item->name(), [this, id] { return _inventory->CountOf(id); },
            [this, id](int count) { SetCount(id, count); })
            .range(0, 1e6);
    }
}

void InventoryDebugs::RefreshInventory() {
    const bool isInEvent = _activeCampaign->IsEvent();
    const auto event = _playerDataService->Section<ActiveLTEData>();
    _inventory->Refresh(isInEvent, isInEvent && event ? event->LTEID : "");
}

void InventoryDebugs::SetCount(ElementId item, int count) {
    const int more = count - _inventory->CountOf(item);
    if (more > 0) _inventory->GrantItems(item, more);
    if (more < 0) _inventory->RevokeItems(item, -more);
}

// Debug page that grants a gift, as if an operator had sent it.
class GiftDebugs : public BaseDebugOptions {
public:
    GiftDebugs() {
        category("Gifting Debugs");
        button("GrantGiftJSON", [this] {
            std::optional<AllGiftedRewardData> gift;
            if (!_giftJson.empty() && !fromJson(gift, _giftJson, {"GiftJSON"})) return;
            _playfabService->GiftedRewardData = std::move(gift);
            publish(UIShowGiftingPopupEvent());
        });
        field("GiftJSON", _giftJson);
    }

private:
    std::string _giftJson;
    Inject<TollmarkPlayfabService> _playfabService;
};
DEBUG_PAGE(GiftDebugs, Level)
