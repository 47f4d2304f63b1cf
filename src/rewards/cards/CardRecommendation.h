#pragma once
#include <vector>

class CardInstance;
class GemPrices;
class IBuildingCardUsage;
struct CardRecommendationSettings;

// Returns the card that is best to upgrade next, or null. Cards whose upgrade the player can pay come first, then cards
// whose missing copies and currency cost few gems, then cards that work in this level. Among several such cards, the
// rarest comes first, and then the one that lacks least.
CardInstance* RecommendedCard(const std::vector<CardInstance*>& cards, const GemPrices& prices,
                              const IBuildingCardUsage& usage, const CardRecommendationSettings& settings);

// Returns the price in gems of what the card's next upgrade lacks, with a fixed amount for copies that are not on sale.
// Returns the largest int if gems cannot help.
int GetGemBridgeCost(const GemPrices& prices, const CardInstance& card, const CardRecommendationSettings& settings);
