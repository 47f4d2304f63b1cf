#pragma once
#include <vector>

class CardInstance;
class GemPrices;
class ICardEarners;
struct CardRecommendationSettings;

// The card that the player does best to upgrade next, or none: one that can be paid, else one that few gems would
// complete, else one that works in this level. Among those it is the rarest, then the nearest to its upgrade.
CardInstance* RecommendedCard(const std::vector<CardInstance*>& cards, const GemPrices& prices,
                              const ICardEarners& earners, const CardRecommendationSettings& settings);

// The gems that would buy what its next upgrade lacks; the largest int where they cannot.
int GetGemBridgeCost(const GemPrices& prices, const CardInstance& card, const CardRecommendationSettings& settings);
