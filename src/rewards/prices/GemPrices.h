#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "engine/base/scope.h"

struct GemBridgingConversionRatesData;

// What the player pays in gems for the things that they lack. What has no rate costs the largest int, and nothing costs
// more: add prices in 64 bits. Only levels have it.
class GemPrices : public Living {
public:
    GemPrices();

    int CalculateGemCostForElixirs(CurrencyTypes currency, int count) const;
    int CalculateGemCostForCard(CardRarityTypes rarity, int count) const;
    int CalculateGemCostForMetaWumbles(MetaWumbleRarityTypes rarity, int count) const;
    int CalculateGemCostForTimeSkip(float minutes) const;

private:
    const GemBridgingConversionRatesData& _rates;
};
