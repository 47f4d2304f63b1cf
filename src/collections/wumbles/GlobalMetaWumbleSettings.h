#pragma once
#include "presentation/assets/AssetReference.h"

// The gift for a player who had reached a level before the game had Wumbles.
struct MetaWumbleBackFillData {
    int Town = 0;              // the level, only for people who read the table
    int Currency = 0;          // the amount of syrup
    std::vector<int> Rewards;  // the copies of each Wumble, in the order of the main campaign's Wumbles
    FIELDS(Town, Currency, Rewards)
};

// One gift for each level of the main campaign.
struct MetaWumbleBackFillingData : AssetObject {
    std::vector<MetaWumbleBackFillData> AllMetaWumbleBackFillData;

    MetaWumbleBackFillData GiftAt(int levelIndex) const;  // levels beyond the table get its last gift
};

struct GlobalMetaWumbleSettings : AssetObject {
    Asset<MetaWumbleBackFillingData> BackFillData;
};

// How the Wumbles stand about in a level.
struct GlobalMetaWumblePresenceSettings : AssetObject {
    int MaxPresenceAllowed = 5;
    int DistanceFromOtherWumbles = 2;  // cells
    AssetReference PresenceWumble;     // a prefab with a PresenceWumbleModel
    AssetReference RevealParticle, DisappearParticle;
};
