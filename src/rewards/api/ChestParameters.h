#pragma once
#include <string>
#include <vector>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// How the player came by a chest.
ENUM(ChestCollectionMethodTypes, FromCrate, FromGround, FromActivation, FromPurchase, FromFreeShop, FromCheatMenu,
     FromLTE, FromCoOpetition, FromJubbleBoneRewardTrack)

// Describes a chest. The odds, the contents and what panels promise are all worked out from this description, so that
// they agree.
struct ChestParameters {
    ChestTypes ChestType{};
    int ProgressionLevel = 0;
    bool ForceMainGame = false;  // a chest of the main campaign, even during an event
    // The chest holds these cards for certain. But if one of them is locked or has no room, neither this card nor the
    // cards before it in the list are certain.
    std::vector<std::string> GuaranteedCards;
    Asset<struct ChestRewardOverrideSettings> FixedContents;  // if set, these contents take the place of a roll

    // Where the chest comes from.
    ChestCollectionMethodTypes CollectionMethod{};
    GridVector GridPos;
    Json ClaimSourceParameters;

    std::string ConfigID() const;  // the campaign of the chest; empty means the one that is being played
};
