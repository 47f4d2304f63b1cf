#include "rewards/inventory/InventorySettings.h"

#include "core/save/data/VariantSet.h"
#include "engine/base/log.h"

CONTENT(InventorySettings, AllItems, InstanceInventories, TestGroup, GroupAPayoutScale, GroupBPayoutScale)
CONTENT(CampaignInventorySettings, SpecificTestGroupItems, InventoryLimits, CheckpointRewards, StationRewards)

const BaseItemVariant* InventorySettings::TryGetItemVariant(ElementId id) const {
    for (const Asset<BaseItemVariant>& item : AllItems) {
        if (item && item->Id == id) return item.get();
    }
    return nullptr;
}

std::optional<ItemArchetype> InventorySettings::IsSetArchetypeUniform(const VariantSet& set) const {
    ItemArchetype archetype = ItemArchetype::None;
    for (const auto& [id, count] : set) {
        const BaseItemVariant* variant = TryGetItemVariant(id);
        if (!variant) {
            logError("[InventorySettings] Unable to find an Item Variant with the ID '{}' in the master collection",
                     id.ToString());
            return {};
        }
        if (archetype != ItemArchetype::None && variant->Archetype() != archetype) return {};
        archetype = variant->Archetype();
    }
    return archetype;
}

std::vector<const BaseItemVariant*> CampaignInventorySettings::GetCampaignItemsForGroup(
    InventoryTestGroup group) const {
    std::vector<const BaseItemVariant*> items;
    for (const Asset<BaseItemVariant>& item : Get(SpecificTestGroupItems, group)) items.push_back(&*item);
    return items;
}
