#include "shop/purchases/PurchasedRewards.h"

#include "engine/base/log.h"

RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const PurchasedRewardsGrant& how) {
    RewardResultsList granted;
    for (const auto& reward : rewards) {
        try {
            for (const auto& results : service.GetRewardResults(
                     reward, {.gridVector = how.Cell, .pos = how.ScreenPosition, .allowScaling = true})) {
                if (how.IsWanted && !how.IsWanted(*results)) continue;
                service.PublishReward(*results, how.Grant);
                granted.push_back(results);
            }
        } catch (const std::exception& error) {
            logException(error);
        }
    }
    return granted;
}

std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders) {
    std::vector<std::shared_ptr<const RewardData>> rewards;
    for (const RewardHolder& holder : holders) rewards.push_back(holder.RewardData);
    return rewards;
}
