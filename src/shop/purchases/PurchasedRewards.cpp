#include "shop/purchases/PurchasedRewards.h"

#include "core/application/ServiceUtilities.h"
#include "engine/base/log.h"
#include "engine/base/message.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/UnseenRewards.h"

RewardResultsList GrantPurchasedRewards(IRewardGrantingService& service,
                                        const std::vector<std::shared_ptr<const RewardData>>& rewards,
                                        const RewardDestination& destination) {
    RewardResultsList granted;
    for (const auto& reward : rewards) {
        try {
            for (const auto& results : service.GetRewardResults(
                     reward,
                     {.gridVector = destination.Cell, .pos = destination.ScreenPosition, .allowScaling = true})) {
                service.PublishReward(*results, destination.Grant);
                granted.push_back(results);
            }
        } catch (const std::exception& error) {
            logException(error);
        }
    }
    return granted;
}

void GrantRewards(IRewardGrantingService& service, const std::vector<std::shared_ptr<const RewardData>>& rewards,
                  const std::string& sourceProductId, const PurchaseGrantOptions& grant) {
    const RewardGrantingTypes type = grant.grantingType;
    const bool isDirect = type == RewardGrantingTypes::Direct;
    const RewardResultsList granted =
        GrantPurchasedRewards(service, rewards,
                              {.Cell = type == RewardGrantingTypes::DirectNoVisuals ? GridVector{} : GridVector::Null,
                               .ScreenPosition = grant.screenPosition,
                               .Grant = {.boxType = RewardBoxTypes::NormalBox,
                                         .rewardReceivedFrom = RewardReceivedFrom::FromPurchase,
                                         .ignoreVisuals = !isDirect,
                                         .forceMainGame = grant.forceMainGame}});
    if (type == RewardGrantingTypes::DirectNoVisuals)
        ServiceUtilities::GetServiceItem<UnseenRewards>().KeepForNextLevel(granted, grant.forceMainGame);
    if (type != RewardGrantingTypes::MultiReward) return;
    publish(UIShowMultiRewardPopupEvent{.AllResults = granted,
                                        .ForceMainGame = grant.forceMainGame,
                                        .SourceName = grant.label.Name,
                                        .SourceIcon = grant.label.IconAddress,
                                        .IAPId = sourceProductId});
}

std::vector<std::shared_ptr<const RewardData>> RewardsIn(const std::vector<RewardHolder>& holders) {
    std::vector<std::shared_ptr<const RewardData>> rewards;
    for (const RewardHolder& holder : holders) rewards.push_back(holder.RewardData);
    return rewards;
}
