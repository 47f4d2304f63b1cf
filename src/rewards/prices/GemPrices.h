#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "engine/base/scope.h"

struct GemBridgingConversionRatesData;

// Calculates what missing resources cost in gems. Resources without a price cost INT_MAX, so add up prices in 64 bits.
// Only levels have this service.
class GemPrices : public LivingObject {
public:
    GemPrices();

    int CalculateGemCostForElixirs(CurrencyTypes currency, int count) const;
    int CalculateGemCostForCard(CardRarityTypes rarity, int count) const;
    int CalculateGemCostForMetaWumbles(MetaWumbleRarityTypes rarity, int count) const;
    int CalculateGemCostForTimeSkip(float minutes) const;

private:
    const GemBridgingConversionRatesData& _rates;
};
