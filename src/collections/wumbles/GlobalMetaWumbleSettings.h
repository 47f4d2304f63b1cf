#pragma once
#include "presentation/assets/AssetReference.h"

// The gift for somebody who came so far before there were Wumbles.
struct MetaWumbleBackFillData {
    int Town = 0;              // the level, for whoever reads the table
    int Currency = 0;          // syrup
    std::vector<int> Rewards;  // copies, in the order of the main campaign's Wumbles
    FIELDS(Town, Currency, Rewards)
};

// One gift for each level of the main campaign.
struct MetaWumbleBackFillingData : AssetObject {
    std::vector<MetaWumbleBackFillData> AllMetaWumbleBackFillData;

    MetaWumbleBackFillData GiftAt(int levelIndex) const;  // beyond the table, its last one
};

struct GlobalMetaWumbleSettings : AssetObject {
    Asset<MetaWumbleBackFillingData> BackFillData;
};

// How the Wumbles stand about in a level.
struct GlobalMetaWumblePresenceSettings : AssetObject {
    int MaxPresenceAllowed = 5;
    int DistanceFromOtherWumbles = 2;  // cells
    AssetReference PresenceWumble;     // a template with a PresenceWumbleModel
    AssetReference RevealParticle, DisappearParticle;
};
