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
    // Returns the archetype that all items of the set share, and ItemArchetype::None for an empty set. Returns no value
    // if the archetypes differ, or if an item is unknown.
    std::optional<ItemArchetype> IsSetArchetypeUniform(const VariantSet& set) const;
};

struct MilestoneReward {
    ElementId VariantId;  // the null id pays nothing
    int Quantity = 0;
    FIELDS(VariantId, Quantity)
};

// The limit for one item. The wheel draws no prize that would pass the limit; all other rewards ignore it.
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
    // The reward for the last gate. The mini-game behind the gate pays it.
    MilestoneReward GetStationReward(InventoryTestGroup group) const { return Get(StationRewards, group); }
};
