#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/ChestParameters.h"
#include "rewards/api/Copies.h"

// The contents of a chest, in the order in which they were rolled.
struct ChestLoot {
    OrderedMap<CurrencyTypes, double> CurrencyRewards;  // amounts of 0 or less are not granted
    OrderedMap<CardRarityTypes, std::vector<CardCopies>> CardRewards;
    OrderedMap<MetaWumbleRarityTypes, std::vector<MetaWumbleCopies>> MetaWumbleRewards;

    std::vector<CardCopies> AllCards() const;
    std::vector<MetaWumbleCopies> AllMetaWumbles() const;
};

// The contents of one chest. When the chest is granted, the last three members record how the player got it.
struct ChestRewardContents : ChestLoot {
    ChestTypes ChestType{};
    ChestCollectionMethodTypes CollectionMethod{};
    std::optional<GridVector> CollectionMapPos;
    Json ClaimSourceParameters;
};
