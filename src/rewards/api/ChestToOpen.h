#pragma once
#include <string>
#include <vector>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// How the player came by a chest.
ENUM(ChestCollectionMethodTypes, FromCrate, FromGround, FromActivation, FromPurchase, FromFreeShop, FromCheatMenu,
     FromLTE, FromCoOpetition, FromJubbleBoneRewardTrack)

// All that decides what is in a chest. What a panel promises, the odds and the contents come from the same one.
struct ChestToOpen {
    ChestTypes ChestType{};
    int ProgressionLevel = 0;
    bool ForceMainGame = false;                               // also while an event is played
    std::vector<std::string> GuaranteedCards;                 // taken the last first, as far as they are unlocked
    Asset<struct ChestRewardOverrideSettings> FixedContents;  // in place of a roll

    // Where it comes from, for who counts chests.
    ChestCollectionMethodTypes CollectionMethod{};
    GridVector GridPos;
    Json ClaimSourceParameters;

    std::string ConfigID() const;  // whose chest it is; empty: of the campaign that is being played
};
