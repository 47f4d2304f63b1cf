#pragma once
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/purchases/IAPData.h"

struct RewardDestination {
    GridVector Cell;
    Vec3 ScreenPosition;
    RewardGrantOptions Grant;
};

// Grants purchased rewards, and returns their results. If a reward cannot be granted, logs the error and continues with
// the next one.
RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const RewardDestination& destination);

struct PurchaseGrantOptions {
    RewardGrantingTypes grantingType = RewardGrantingTypes::DirectNoVisuals;
    Vec3 screenPosition;
    OfferPurchaseTypes seller = OfferPurchaseTypes::IAP;  // the web shop can give different rewards
    bool forceMainGame = false;
    IAPData::Label label{};  // what was bought, for the reward screen
};
// Grants the rewards of a product. With the type MultiReward, also shows them on the reward screen.
void GrantRewards(IRewardGrantingService& service, const std::vector<std::shared_ptr<const RewardData>>& rewards,
                  const std::string& sourceProductId, const PurchaseGrantOptions& grant);

std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders);
