#pragma once
#include <vector>

class CardInstance;
class GemPrices;
class IBuildingCardUsage;
struct CardRecommendationSettings;

// Returns the best card to upgrade next, or null. Affordable upgrades come first, then those whose missing copies and
// currency cost few gems, then cards that boost a building in this level. Ties go to the rarest card, then to the one
// with the least missing.
CardInstance* RecommendedCard(const std::vector<CardInstance*>& cards, const GemPrices& prices,
                              const IBuildingCardUsage& usage, const CardRecommendationSettings& settings);

// Returns the gem price of everything that is missing for the card's next upgrade. Missing copies that gems cannot buy
// add a fixed amount. Returns INT_MAX if the card does not accept gems, or if its currency has no gem price.
int GetGemBridgeCost(const GemPrices& prices, const CardInstance& card, const CardRecommendationSettings& settings);
