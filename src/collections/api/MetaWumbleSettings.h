#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/IdentifiedAsset.h"
#include "core/types/StatTypes.h"

// A magic Wumble that can be collected. It has nothing but its rarity yet.
struct MetaWumbleData : IdentifiedAsset {
    MetaWumbleRarityTypes RarityType{};
};

// All that a campaign has of them.
struct MetaWumbleSettings : AssetObject, IDynamicConfig {
    std::vector<Asset<MetaWumbleData>> AllMetaWumbles;
};
