#pragma once
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "engine/data/content.h"
#include "rewards/api/ChestRewardContents.h"

struct CardDistributionData {
    CardRarityTypes CardRarityType{};
    float PercentageOfTotal = 0;               // the entry's weight among all entries
    int TwoCardSplit = 0, ThreeCardSplit = 0;  // from this number of copies on, they are spread over two or three cards
    FIELDS(CardRarityType, PercentageOfTotal, TwoCardSplit, ThreeCardSplit)
};

// Says how the cards that a mini-game pays are shared among the rarities. Each rarity has one entry at most; Common
// must have one.
struct MiniGameCardDistributionSettings : AssetObject {
    std::vector<struct CardDistributionData> CardDistributionData;

    // Returns the number of copies for each entry, forced copies included. The numbers add up to the total: Common
    // takes what rounding leaves.
    std::vector<int> GetCardDistribution(int totalCards,
                                         const OrderedMap<CardRarityTypes, int>& forcedAmounts = {}) const;
    void DebugLogDistribution() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

using CardsByRarity = OrderedMap<CardRarityTypes, std::vector<CardCopies>>;

// Chooses the cards of which the player gets `totalCards` copies in all. There are at most three different cards of
// each rarity, and no more in all than a chest can show. Cards in `forced` are given even beyond these limits, and may
// add to the total.
CardsByRarity RollMiniGameCards(int totalCards, const MiniGameCardDistributionSettings& distribution,
                                OrderedMap<CardRarityTypes, std::vector<std::string>> pools, CardsByRarity forced = {});
