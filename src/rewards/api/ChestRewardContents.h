#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/ChestParameters.h"
#include "rewards/api/Copies.h"

// What is in a chest, in the order in which it was rolled.
struct ChestLoot {
    OrderedMap<CurrencyTypes, double> CurrencyRewards;  // amounts of 0 or less are not given
    OrderedMap<CardRarityTypes, std::vector<CardCopies>> CardRewards;
    OrderedMap<MetaWumbleRarityTypes, std::vector<MetaWumbleCopies>> MetaWumbleRewards;

    std::vector<CardCopies> AllCards() const;  // returns the cards of all rarities
    std::vector<MetaWumbleCopies> AllMetaWumbles() const;
};

// The contents of one rolled chest. Once the chest is granted, the last three members say where it came from.
struct ChestRewardContents : ChestLoot {
    ChestTypes ChestType{};
    ChestCollectionMethodTypes CollectionMethod{};
    std::optional<GridVector> CollectionMapPos;
    Json ClaimSourceParameters;
};
