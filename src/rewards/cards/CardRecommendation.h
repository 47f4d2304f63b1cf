#pragma once
#include <vector>

class CardInstance;
class GemPrices;
class ICardEarners;
struct CardRecommendationSettings;

// Finds the best card to upgrade next; null if there is none. First come cards whose upgrade the player can pay, then
// those whose missing copies and currency cost few gems, then those that work in this level. Among equals the rarest
// wins, and then the one that lacks least.
CardInstance* RecommendedCard(const std::vector<CardInstance*>& cards, const GemPrices& prices,
                              const ICardEarners& earners, const CardRecommendationSettings& settings);

// Returns the price in gems of what the card's next upgrade lacks, with a fixed amount for copies that are not on sale.
// Returns the largest int if gems cannot help.
int GetGemBridgeCost(const GemPrices& prices, const CardInstance& card, const CardRecommendationSettings& settings);
