#pragma once
#include "core/config/GenericMapping.h"
#include "core/config/IDynamicConfig.h"
#include "rewards/inventory/ItemVariants.h"

class VariantSet;

ENUM(InventoryTestGroup, A, B)

// All items in the game, and the inventory settings that all campaigns share.
struct InventorySettings : AssetObject {
    std::vector<Asset<BaseItemVariant>> AllItems;
    bool InstanceInventories = false;  // whether each event has its own inventory
    InventoryTestGroup TestGroup = InventoryTestGroup::A;
    float GroupAPayoutScale = 1, GroupBPayoutScale = 0.5f;

    const BaseItemVariant* TryGetItemVariant(ElementId id) const;  // null when unknown
    // Returns the archetype that all items of the set share, or ItemArchetype::None for an empty set. Returns nullopt
    // if the archetypes differ, or if an item is unknown.
    std::optional<ItemArchetype> IsSetArchetypeUniform(const VariantSet& set) const;
};

struct MilestoneReward {
    ElementId VariantId;  // a null ID means no reward
    int Quantity = 0;
    FIELDS(VariantId, Quantity)
};

// The maximum number of one item. The reward wheel avoids prizes that would exceed it; other rewards ignore it.
struct InventoryLimitItemCount {
    ElementId VariantId;
    int Count = 30;
    FIELDS(VariantId, Count)
};

// The items that are active in a campaign, and the item rewards for opening its gates, per A/B test group.
struct CampaignInventorySettings : AssetObject, IDynamicConfig {
    std::vector<GenericMapping<InventoryTestGroup, std::vector<Asset<BaseItemVariant>>>> SpecificTestGroupItems;
    std::vector<InventoryLimitItemCount> InventoryLimits;
    std::vector<GenericMapping<InventoryTestGroup, MilestoneReward>> CheckpointRewards, StationRewards;

    std::vector<const BaseItemVariant*> GetCampaignItemsForGroup(InventoryTestGroup group) const;
    MilestoneReward GetCheckpointReward(InventoryTestGroup group) const { return Get(CheckpointRewards, group); }
    // Returns the reward for the last gate. The mini-game that follows the gate grants it.
    MilestoneReward GetStationReward(InventoryTestGroup group) const { return Get(StationRewards, group); }
};
