#include "shop/ui/adfree/AdFreePerks.h"

#include <cmath>

#include "shop/purchases/IAPSettings.h"

int SubscriptionPayout(const IAPSettings& settings, int periods) {
    for (const auto& reward : settings.CompileSubscriptionRewards(periods)) {
        if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get()))
            return Truncate<int>(std::floor(currency->Amount));
    }
    return -1;
}

const RewardChest* ChestOf(const IAPData& product) {
    for (const RewardHolder& reward : product.AllRewards) {
        if (reward.RewardType == RewardTypes::Chest) return reward.GetRewardType<RewardChest>();
    }
    return nullptr;
}
