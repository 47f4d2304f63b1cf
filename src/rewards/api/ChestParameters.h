#pragma once
#include <string>
#include <vector>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

ENUM(ChestCollectionMethodTypes, FromCrate, FromGround, FromActivation, FromPurchase, FromFreeShop, FromCheatMenu,
     FromLTE, FromCoOpetition, FromJubbleBoneRewardTrack)

// Describes a chest that can be opened. Its contents and the odds shown in the UI are calculated from the same
// parameters, so that they match.
struct ChestParameters {
    ChestTypes ChestType{};
    int ProgressionLevel = 0;
    bool ForceMainGame = false;  // a chest of the main campaign, even during an event
    // Cards that are guaranteed to be in the chest, sorted from common to rare. If one is unavailable or does not fit,
    // it and all cards before it in the list lose their guarantee.
    std::vector<std::string> GuaranteedCards;
    // If set, the chest has these contents instead of random ones.
    Asset<struct ChestRewardOverrideSettings> FixedContents;

    // How and where the player got the chest.
    ChestCollectionMethodTypes CollectionMethod{};
    GridVector GridPos;
    Json ClaimSourceParameters;

    std::string ConfigID() const;  // returns the ID of the chest's campaign; empty for the current one
};
