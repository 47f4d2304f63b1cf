#include "rewards/inventory/ItemCatalog.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "rewards/inventory/InventorySettings.h"

ItemCatalog::ItemCatalog(std::vector<const BaseItemVariant*> variants) : _variants(std::move(variants)) {
    std::ranges::sort(_variants, [](const BaseItemVariant* a, const BaseItemVariant* b) {
        const int order = a->CompareTo(*b);
        return order ? order < 0 : a->name() < b->name();
    });
    for (const BaseItemVariant* variant : _variants) {
        if (std::ranges::count(_variants, variant->Id, &BaseItemVariant::Id) > 1)
            throw Error("A catalog lists the item {} twice", variant->ToString());
    }
}

const BaseItemVariant* ItemCatalog::TryGetFirst(ItemArchetype archetype) const {
    const auto found = std::ranges::find(_variants, archetype, &BaseItemVariant::Archetype);
    return found == _variants.end() ? nullptr : *found;
}

const BaseItemVariant* ItemCatalog::TryGetVariant(ElementId id) const {
    const auto found = std::ranges::find(_variants, id, &BaseItemVariant::Id);
    return found == _variants.end() ? nullptr : *found;
}

static ItemCatalog activeCatalog(ConfigService& config) {
    const InventoryTestGroup group = config.GetGlobalConfig<InventorySettings>().TestGroup;
    return ItemCatalog(config.GetDynamicConfigOrEmpty<CampaignInventorySettings>().GetCampaignItemsForGroup(group));
}

ActiveCatalogProvider::ActiveCatalogProvider() : _catalog(activeCatalog(*Inject<ConfigService>())) {}
