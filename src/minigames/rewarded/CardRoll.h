#pragma once
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "engine/data/content.h"
#include "rewards/api/ChestRewardContents.h"

struct CardDistributionData {
    CardRarityTypes CardRarityType{};
    float PercentageOfTotal = 0;               // a weight
    int TwoCardSplit = 0, ThreeCardSplit = 0;  // from so many copies on, they are of two or three different cards
    FIELDS(CardRarityType, PercentageOfTotal, TwoCardSplit, ThreeCardSplit)
};

// How the cards that a mini-game pays are shared among the rarities. Each has one entry at most, and Common has one.
struct MiniGameCardDistributionSettings : AssetObject {
    std::vector<struct CardDistributionData> CardDistributionData;

    // The share of each entry, forced copies included. They add up to the total: Common takes what rounding leaves.
    std::vector<int> GetCardDistribution(int totalCards,
                                         const OrderedMap<CardRarityTypes, int>& forcedAmounts = {}) const;
    void DebugLogDistribution() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

using CardsByRarity = OrderedMap<CardRarityTypes, std::vector<CardCopies>>;

// Turns a number of copies into cards: of each rarity one to three different ones, the forced ones first. The share of
// a rarity without cards goes to the other picks; forced cards may come on top of the total. There are no more
// different ones than a chest can show.
CardsByRarity RollMiniGameCards(int totalCards, const MiniGameCardDistributionSettings& distribution,
                                OrderedMap<CardRarityTypes, std::vector<std::string>> pools, CardsByRarity forced = {});
