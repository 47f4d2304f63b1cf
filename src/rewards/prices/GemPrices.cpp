#include "rewards/prices/GemPrices.h"

#include <climits>
#include <cmath>

#include "core/config/ConfigService.h"
#include "core/util/Numbers.h"
#include "rewards/refills/StoreSettings.h"

GemPrices::GemPrices()
    : _rates(Inject<ConfigService>()->GetDynamicConfigOrEmpty<StoreSettings>().GemBridgingConversionRates) {}

static constexpr int WITHOUT_A_RATE = INT_MAX;
static int priceOfAll(float rate, float amount) { return Truncate<int>(std::ceil(rate * amount)); }
static int priceOfEach(float rate, int count) { return Truncate<int>(double(std::ceil(rate)) * count); }

int GemPrices::CalculateGemCostForElixirs(CurrencyTypes currency, int count) const {
    switch (currency) {
        case CurrencyTypes::Elixir: return priceOfAll(_rates.GemsForElixir, float(count));
        case CurrencyTypes::Syrup: return priceOfAll(_rates.GemsForSyrup, float(count));
        default: return WITHOUT_A_RATE;
    }
}

int GemPrices::CalculateGemCostForCard(CardRarityTypes rarity, int count) const {
    switch (rarity) {
        case CardRarityTypes::Common: return priceOfEach(_rates.GemsForCommonCard, count);
        case CardRarityTypes::Uncommon: return priceOfEach(_rates.GemsForUncommonCard, count);
        case CardRarityTypes::Rare: return priceOfEach(_rates.GemsForRareCard, count);
        case CardRarityTypes::Epic: return priceOfEach(_rates.GemsForEpicCard, count);
        case CardRarityTypes::Legendary: return priceOfEach(_rates.GemsForLegendaryCard, count);
        case CardRarityTypes::Special: return priceOfEach(_rates.GemsForSpecialCard, count);
    }
    return WITHOUT_A_RATE;
}

int GemPrices::CalculateGemCostForMetaWumbles(MetaWumbleRarityTypes rarity, int count) const {
    switch (rarity) {
        case MetaWumbleRarityTypes::Rare: return priceOfEach(_rates.GemsForRareShards, count);
        case MetaWumbleRarityTypes::Epic: return priceOfEach(_rates.GemsForEpicShards, count);
        case MetaWumbleRarityTypes::Legendary: return priceOfEach(_rates.GemsForLegendaryShards, count);
    }
    return WITHOUT_A_RATE;
}

int GemPrices::CalculateGemCostForTimeSkip(float minutes) const {
    return priceOfAll(_rates.GemsForTimeSkipMinute, minutes);
}
