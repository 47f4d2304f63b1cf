#pragma once
#include "rewards/granting/IRewardGrantingService.h"

struct PurchasedRewardsGrant {
    GridVector Cell;
    Vec3 ScreenPosition;
    RewardGrant Grant;
    bool (*IsWanted)(const RewardResults&) = nullptr;  // without it, all are
};

// Gives rewards that are paid for, and says what they came to. One that cannot be given is logged and does not cost the
// player the others.
RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const PurchasedRewardsGrant& how);
std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders);
