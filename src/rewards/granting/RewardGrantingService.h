#pragma once
#include "engine/base/scope.h"
#include "rewards/granting/IRewardGrantingService.h"

class RewardKind;

// Gives rewards, each as its kind says (see RewardKind), and has them saved. Mini-games use this class as it is.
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

// Gives rewards in a level, including the kinds that need a level. It saves after every reward, even one that is only
// shown.
class MiningRewardGrantingService : public RewardGrantingService {
    bool IsInLevel() const override { return true; }
};
