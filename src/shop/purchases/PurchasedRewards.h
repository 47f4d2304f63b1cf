#pragma once
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/purchases/IAPData.h"

struct PurchasedRewardsGrant {
    GridVector Cell;
    Vec3 ScreenPosition;
    RewardGrant Grant;
};

// Gives rewards that are paid for, and says what they came to. One that cannot be given is logged and does not cost the
// player the others.
RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const PurchasedRewardsGrant& how);

// How the rewards of a product are given.
struct PurchaseGrant {
    RewardGrantingTypes grantingType = RewardGrantingTypes::DirectNoVisuals;
    Vec3 screenPosition;
    OfferPurchaseTypes seller = OfferPurchaseTypes::IAP;  // the web shop may give more
    bool forceMainGame = false;
    IAPData::Label label{};  // what was bought, for the reward screen
};
// The same for what the platform's store has sold; with the type MultiReward the reward screen shows it.
void GrantRewards(IRewardGrantingService& service, const std::vector<std::shared_ptr<const RewardData>>& rewards,
                  const std::string& sourceProductId, const PurchaseGrant& grant);

std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders);
