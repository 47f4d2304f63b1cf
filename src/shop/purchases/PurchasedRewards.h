#pragma once
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/purchases/IAPData.h"

struct RewardDestination {
    GridVector Cell;
    Vec3 ScreenPosition;
    RewardGrantOptions Grant;
};

// Grants rewards that were paid for, and returns their results. A reward that cannot be granted is logged, and the
// player still gets the others.
RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const RewardDestination& destination);

// How the rewards of a product are given.
struct PurchaseGrantOptions {
    RewardGrantingTypes grantingType = RewardGrantingTypes::DirectNoVisuals;
    Vec3 screenPosition;
    OfferPurchaseTypes seller = OfferPurchaseTypes::IAP;  // the web shop may give more
    bool forceMainGame = false;
    IAPData::Label label{};  // what was bought, for the reward screen
};
// Gives the rewards of a product as `grant` says. With the type MultiReward the reward screen shows them.
void GrantRewards(IRewardGrantingService& service, const std::vector<std::shared_ptr<const RewardData>>& rewards,
                  const std::string& sourceProductId, const PurchaseGrantOptions& grant);

std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders);
