#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// Says how the collected Wumbles of a campaign look, by rarity, and how they turn on their stand.
struct UIMetaWumbleSettings : AssetObject, IDynamicConfig {
    std::vector<MetaWumbleRarityGroup> RarityVarients;
    std::string GenericWumbleIconAddress;
    std::string GenericShardAtlasID = "three_cards";
    float RotationSpeed = 0.25f, InertiaDamping = 1;

    void PreLoad() override;  // loads the pictures of the rarities that the campaign has
    const MetaWumbleRarityGroup& GetRarityGroup(MetaWumbleRarityTypes type) const;
};
