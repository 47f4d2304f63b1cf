#pragma once
#include "presentation/assets/AssetReference.h"

// The retroactive gift for players who had reached a certain level before Wumbles were added to the game.
struct MetaWumbleBackFillData {
    int Town = 0;              // the level; for reference only
    int Currency = 0;          // amount of syrup
    std::vector<int> Rewards;  // copies of each Wumble, in the order of the main campaign's list
    FIELDS(Town, Currency, Rewards)
};

// The retroactive gifts, one for each level of the main campaign.
struct MetaWumbleBackFillingData : AssetObject {
    std::vector<MetaWumbleBackFillData> AllMetaWumbleBackFillData;

    MetaWumbleBackFillData GiftAt(int levelIndex) const;  // levels beyond the table get its last gift
};

struct GlobalMetaWumbleSettings : AssetObject {
    Asset<MetaWumbleBackFillingData> BackFillData;
};

// Settings for the Wumbles that stand around in a level.
struct GlobalMetaWumblePresenceSettings : AssetObject {
    int MaxPresenceAllowed = 5;
    int DistanceFromOtherWumbles = 2;  // cells
    AssetReference PresenceWumble;     // a prefab with a PresenceWumbleModel
    AssetReference RevealParticle, DisappearParticle;
};
