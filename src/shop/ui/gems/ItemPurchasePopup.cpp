#include <algorithm>

#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/refills/StoreSettings.h"
#include "rewards/ui/BuyWithGemsPopup.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/ui/cards/GemPricedGoodsDisplay.h"
#include "ui/panels/OpenedBy.h"

namespace {
// Sells items for gems.
class ItemPurchasePopup : public BuyWithGemsPopup {
public:
    void OnShowPopup(const UIShowConsumablePurchasePopupEvent& request);
    void UI_Buy();

protected:
    GemPricedGoodsDisplay goods;
    std::vector<ToggleMapping<ItemArchetype>> _archetypeToggleMapping;

private:
    OrderedMap<std::string, double> CountsByName(const VariantSet& items) const;

    Inject<ConfigService> _configService;
    InjectFromLevel<InventoryService> _inventory;
    ConsumableSettingsData _entry;
};

void ItemPurchasePopup::OnShowPopup(const UIShowConsumablePurchasePopupEvent& request) {
    const auto& entries = _configService->NeedDynamicConfig<StoreSettings>().AllConsumableItems;
    const auto found = std::ranges::find(entries, request.EntryID, &ConsumableSettingsData::ID);
    if (found == entries.end()) throw Error("The shop sells no item called '{}'", request.EntryID);
    _entry = *found;
    goods.Show(_entry);
    SetActiveToggle(_archetypeToggleMapping, _entry.Item->Archetype(), true);
    ShowPopup();
}

// Grants the items before charging the gems, so that the player does not pay if granting fails.
void ItemPurchasePopup::UI_Buy() {
    if (!IsShown() || !CheckAffordable(_entry.GemCost, "ItemPurchasePopup")) return;
    const VariantSet items = ScaledItemsOf(_entry);
    const auto product = CountsByName(items);
    const SaveTransaction save("BuyItem");
    if (!_inventory->GrantItems(items))
        return logError("[ItemPurchasePopup] An error occurred, unable to grant the player the purchased items");
    ReportPurchase(TransactionClassificationTypes::FromStore, product, _entry.GemCost);
    _playerCurrencies->Purchase(CurrencyTypes::Gem, _entry.GemCost);

    UI_ClosePopup_Cancel();
    UIShowConsumableGainedPopupEvent gained;
    for (const auto& [variant, count] : items) {
        gained.VariantIDs.push_back(int(variant));
        gained.Quantities.push_back(count);
    }
    publish(gained);
}

OrderedMap<std::string, double> ItemPurchasePopup::CountsByName(const VariantSet& items) const {
    OrderedMap<std::string, double> counts;
    for (const auto& [id, count] : items) {
        if (const auto* variant = _configService->GetGlobalConfig<InventorySettings>().TryGetItemVariant(id)) {
            counts[std::string(variant->name())] = count;
        } else {
            logError(
                "[ItemPurchasePopup] Unable to find an item variant with the ID '{}' that resulted from the scaling of "
                "'{}x{}'",
                int(id), _entry.Item->ToString(), _entry.Quantity);
        }
    }
    return counts;
}
}  // namespace

CONTENT(ItemPurchasePopup, BASE(BuyWithGemsPopup), goods, _archetypeToggleMapping, ACTION(UI_Buy))
OPENED_BY(ItemPurchasePopup, POPUP_ITEM_PURCHASE, UIShowConsumablePurchasePopupEvent)
