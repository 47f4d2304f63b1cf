#include "rewards/cards/CardRecommendation.h"

#include <algorithm>
#include <climits>
#include <optional>

#include "rewards/api/IBuildingCardUsage.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/prices/GemPrices.h"

namespace {
struct UpgradeRank {  // the card with the lowest rank is recommended
    int tier, commonness;
    int64_t distance;
    auto operator<=>(const UpgradeRank&) const = default;
};

std::optional<UpgradeRank> RankOf(const CardInstance& card, const GemPrices& prices, const IBuildingCardUsage& usage,
                                  const CardRecommendationSettings& settings) {
    if (!card.OwnsCard() || card.IsMaxLevel()) return {};
    const int commonness = -int(card.CardRarity());
    if (card.CanUpgrade()) return UpgradeRank{1, commonness, 0};
    if (const int gems = GetGemBridgeCost(prices, card, settings); gems <= settings.MostGems)
        return UpgradeRank{2, commonness, gems};
    if (!usage.HasCardActive(card.CardID())) return {};
    return UpgradeRank{3, commonness, int64_t(card.GetMissingCardsToUpgrade()) + card.GetMissingCurrencyToUpgrade()};
}
}  // namespace

int GetGemBridgeCost(const GemPrices& prices, const CardInstance& card, const CardRecommendationSettings& settings) {
    if (!card.CanResourceBridge()) return INT_MAX;
    const int missing = card.GetMissingCardsToUpgrade();
    int64_t gems = prices.CalculateGemCostForElixirs(card.CurrencyToUpgrade(), card.GetMissingCurrencyToUpgrade());
    if (card.CanResourceBridgeCards())
        gems += prices.CalculateGemCostForCard(card.CardRarity(), missing);
    else if (missing > 0)
        gems += settings.GemsForCardsNotOnSale;
    return int(std::min<int64_t>(gems, INT_MAX));
}

CardInstance* RecommendedCard(const std::vector<CardInstance*>& cards, const GemPrices& prices,
                              const IBuildingCardUsage& usage, const CardRecommendationSettings& settings) {
    CardInstance* best = nullptr;
    UpgradeRank bestRank{};
    for (CardInstance* card : cards) {
        const std::optional<UpgradeRank> rank = RankOf(*card, prices, usage, settings);
        if (!rank || (best && *rank >= bestRank)) continue;
        best = card;
        bestRank = *rank;
    }
    return best;
}
