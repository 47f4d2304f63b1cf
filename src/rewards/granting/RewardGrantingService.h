#pragma once
#include "engine/base/scope.h"
#include "rewards/granting/IRewardGrantingService.h"

class RewardKind;

// Grants rewards through their RewardKind, and saves the game afterwards. Mini-games use this class directly.
class RewardGrantingService : public LivingObject, public IRewardGrantingService {
public:
    RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward,
                                       const RewardSourcePosition& origin = {}) final;
    RewardResultsList GetRewardResults(const SerializedRewardData& serializedReward) final;
    void PublishReward(RewardResults& results, const RewardGrantOptions& grant = {}) final;
    void ReleaseRewardResults(const RewardResults& results) final;
    bool CheckIfResultIsTakingReward(const RewardResults& results) const final;
    void RevokeReward(const RewardData& reward) final;
    std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const final;

protected:
    virtual bool IsInLevel() const { return false; }

private:
    bool CanGive(const RewardKind& kind) const;

    Inject<Scope> _scope;
};

// Grants rewards in a level, including those that need a level. Saves after every reward, even a display-only one.
class MiningRewardGrantingService : public RewardGrantingService {
    bool IsInLevel() const override { return true; }
};
