#pragma once
#include "core/config/GenericMapping.h"
#include "core/config/IDynamicConfig.h"
#include "rewards/inventory/ItemVariants.h"

class VariantSet;

ENUM(InventoryTestGroup, A, B)

// All items that the game knows, and the rules that hold for all campaigns.
struct InventorySettings : AssetObject {
    std::vector<Asset<BaseItemVariant>> AllItems;
    bool InstanceInventories = false;  // each event has an inventory of its own
    InventoryTestGroup TestGroup = InventoryTestGroup::A;
    float GroupAPayoutScale = 1, GroupBPayoutScale = 0.5f;

    const BaseItemVariant* TryGetItemVariant(ElementId id) const;  // null when unknown
    // The archetype that all items of a set have, None for an empty one. Nothing when they differ or one is unknown.
    std::optional<ItemArchetype> IsSetArchetypeUniform(const VariantSet& set) const;
};

struct MilestoneReward {
    ElementId VariantId;  // the null id pays nothing
    int Quantity = 0;
    FIELDS(VariantId, Quantity)
};

// So many of one item are enough. Nothing is refused for it, but the wheel gives no more.
struct InventoryLimitItemCount {
    ElementId VariantId;
    int Count = 30;
    FIELDS(VariantId, Count)
};

// The items that are active in a campaign, and what its gates pay of them, for each test group.
struct CampaignInventorySettings : AssetObject, IDynamicConfig {
    std::vector<GenericMapping<InventoryTestGroup, std::vector<Asset<BaseItemVariant>>>> SpecificTestGroupItems;
    std::vector<InventoryLimitItemCount> InventoryLimits;
    std::vector<GenericMapping<InventoryTestGroup, MilestoneReward>> CheckpointRewards, StationRewards;

    std::vector<const BaseItemVariant*> GetCampaignItemsForGroup(InventoryTestGroup group) const;
    MilestoneReward GetCheckpointReward(InventoryTestGroup group) const { return Get(CheckpointRewards, group); }
    // For the last gate; the mini-game behind it pays it.
    MilestoneReward GetStationReward(InventoryTestGroup group) const { return Get(StationRewards, group); }
};
