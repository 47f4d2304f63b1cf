#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// The appearance of a campaign's collectible Wumbles, by rarity, and how they turn when the player spins them.
struct UIMetaWumbleSettings : AssetObject, IDynamicConfig {
    std::vector<MetaWumbleRarityGroup> RarityVarients;
    std::string GenericWumbleIconAddress;
    std::string GenericShardAtlasID = "three_cards";
    float RotationSpeed = 0.25f, InertiaDamping = 1;

    void PreLoad() override;  // looks up sprites in advance, but only for the rarities that the campaign has
    const MetaWumbleRarityGroup& GetRarityGroup(MetaWumbleRarityTypes type) const;
};
