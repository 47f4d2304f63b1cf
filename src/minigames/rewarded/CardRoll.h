#pragma once
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "engine/data/content.h"
#include "rewards/api/ChestRewardContents.h"

struct CardDistributionData {
    CardRarityTypes CardRarityType{};
    float PercentageOfTotal = 0;               // weight relative to the other entries
    int TwoCardSplit = 0, ThreeCardSplit = 0;  // minimum number of copies for two or three different cards
    FIELDS(CardRarityType, PercentageOfTotal, TwoCardSplit, ThreeCardSplit)
};

// Defines how a mini-game's card rewards are split among the rarities. Each rarity has at most one entry, and Common
// must have one.
struct MiniGameCardDistributionSettings : AssetObject {
    std::vector<struct CardDistributionData> CardDistributionData;

    // Returns the number of copies for each entry, including forced copies. The numbers add up to `totalCards`: Common
    // gets the rounding remainder.
    std::vector<int> GetCardDistribution(int totalCards,
                                         const OrderedMap<CardRarityTypes, int>& forcedAmounts = {}) const;
    void DebugLogDistribution() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

using CardsByRarity = OrderedMap<CardRarityTypes, std::vector<CardCopies>>;

// Picks the cards for a reward of `totalCards` copies: at most three different cards per rarity, and no more different
// cards than a chest can show. Cards in `forced` may exceed these limits, and may raise the total.
CardsByRarity RollMiniGameCards(int totalCards, const MiniGameCardDistributionSettings& distribution,
                                OrderedMap<CardRarityTypes, std::vector<std::string>> pools, CardsByRarity forced = {});
