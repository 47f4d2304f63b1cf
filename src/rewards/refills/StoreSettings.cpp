#include "rewards/refills/StoreSettings.h"

CONTENT(GlobalStoreSettings, FreeGemSettings, AllTimeSkipStoreItems)
CONTENT(StoreSettings, AllElixirStoreItems, AllConsumableItems, GemBridgingConversionRates, LeastMinutesOfUse)

std::optional<float> GlobalStoreSettings::TryGetSkipDurationForItem(std::string_view itemId) const {
    for (const StoreRewardData& item : AllTimeSkipStoreItems) {
        if (!item.Reward || item.Reward.name() != itemId) continue;
        const auto* skip = dynamic_cast<const RewardTimeSkip*>(item.Reward->RewardHolder.RewardData.get());
        return skip ? std::optional(skip->TimeToSkipInMin) : std::nullopt;
    }
    return {};
}
