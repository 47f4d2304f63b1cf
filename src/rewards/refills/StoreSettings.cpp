#include "rewards/refills/StoreSettings.h"

CONTENT(GlobalStoreSettings, FreeGemSettings, AllTimeSkipStoreItems)
CONTENT(StoreSettings, AllElixirStoreItems, AllConsumableItems, GemBridgingConversionRates, LeastMinutesOfUse)

std::optional<float> GlobalStoreSettings::TryGetSkipDurationForItem(std::string_view itemId) const {
    for (const GemPricedReward& item : AllTimeSkipStoreItems) {
        if (!item.Reward || item.Reward.name() != itemId) continue;
        const auto* skip = dynamic_cast<const RewardTimeSkip*>(item.Reward->RewardHolder.RewardData.get());
        return skip ? std::optional(skip->TimeToSkipInMin) : std::nullopt;
    }
    return {};
}

void StoreSettings::Loaded(const Json& json, FieldReader& reader) {
    if (std::erase_if(AllElixirStoreItems, [](const GemPricedReward& item) { return PaysNothing(item.Reward); }))
        reader.error(json["AllElixirStoreItems"], "an item needs its Reward");
    if (std::erase_if(AllConsumableItems, [](const ConsumableSettingsData& item) { return !item.Item; }))
        reader.error(json["AllConsumableItems"], "an item needs its Item");
}
