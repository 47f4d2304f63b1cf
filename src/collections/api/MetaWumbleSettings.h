#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/IdentifiedAsset.h"
#include "core/text/LocID.h"
#include "core/types/StatTypes.h"

// A magic Wumble that can be collected. It has nothing but its name and rarity yet.
struct MetaWumbleData : IdentifiedAsset {
    LocID DisplayName;
    MetaWumbleRarityTypes RarityType{};
};

// All that a campaign has of them.
struct MetaWumbleSettings : AssetObject, IDynamicConfig {
    std::vector<Asset<MetaWumbleData>> AllMetaWumbles;
};
