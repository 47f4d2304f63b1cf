#pragma once
#include "engine/base/living.h"
#include "rewards/IRewardGrantingService.h"

// Gives rewards to the player. It knows no other kind than plain currency yet.
class RewardGrantingService : public Living, public IRewardGrantingService {
public:
    std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const override;
    std::vector<std::unique_ptr<RewardResults>> GetRewardResults(std::shared_ptr<const RewardData> reward,
                                                                 GridVector gridVector, Vec3 pos,
                                                                 bool allowScaling) override;
    void PublishReward(RewardResults& results, const RewardGrant& grant) override;
    void ReleaseRewardResults(const RewardResults& results) override;
};
