#pragma once
#include <vector>

#include "core/types/GridVector.h"
#include "rewards/api/RewardData.h"

struct SerializedRewardData;

ENUM(RewardReceivedFrom, FromGameplay, FromPurchase, FromLTE, FromCoOpetitionRace, FromJubbleBoneRewardTrack,
     FromMagicWumbleBackFill, FromBattlePass)

// How a reward is given.
struct RewardGrant {
    RewardBoxTypes boxType = RewardBoxTypes::None;
    RewardReceivedFrom rewardReceivedFrom = RewardReceivedFrom::FromGameplay;
    bool holdReward = false;  // the player owns it now, but sees it when it is released
    bool ignoreVisuals = false;
    double multiplier = 1;
    bool forceMainGame = false;  // also while an event is played
};

// The one way from a reward to something that the player owns: get its results, then publish each.
class IRewardGrantingService {
public:
    // Null for a kind that cannot be written down; throws when a value is missing or cannot be read.
    virtual std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const = 0;
    // It comes from a point of the screen or, where that is zero, from a cell. Nothing is given yet.
    virtual std::vector<std::unique_ptr<RewardResults>> GetRewardResults(std::shared_ptr<const RewardData> reward,
                                                                         GridVector gridVector, Vec3 pos,
                                                                         bool allowScaling) = 0;
    virtual void PublishReward(RewardResults& results, const RewardGrant& grant) = 0;
    virtual void ReleaseRewardResults(const RewardResults& results) = 0;  // that were held

protected:
    ~IRewardGrantingService() = default;
};
