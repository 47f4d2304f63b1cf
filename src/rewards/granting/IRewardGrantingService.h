#pragma once
#include "rewards/api/RewardResults.h"

struct SerializedRewardData;

ENUM(RewardReceivedFrom, FromGameplay, FromPurchase, FromLTE, FromCoOpetitionRace, FromJubbleBoneRewardTrack,
     FromMagicWumbleBackFill, FromBattlePass)

// Where a reward comes from: a point of the screen or, where that is zero, a cell. From no cell (GridVector::Null), a
// worker finds one.
struct RewardOrigin {
    GridVector gridVector;
    Vec3 pos;
    bool allowScaling = false;  // items come as many as the player's test group gets
};

// How a reward is given.
struct RewardGrant {
    RewardBoxTypes boxType = RewardBoxTypes::None;  // that a worker or dare diri comes in
    RewardReceivedFrom rewardReceivedFrom = RewardReceivedFrom::FromGameplay;
    bool holdReward = false;     // the player owns it now, but sees it when it is released
    bool ignoreVisuals = false;  // currency does not fly
    double multiplier = 1;       // of plain currency and cards
    bool forceMainGame = false;  // also while an event is played

    int MultipliedCards(int cards) const;
};

// The one way from a reward to something that the player owns: get its results, then publish each.
class IRewardGrantingService {
public:
    // What it comes to. Nothing is given yet. Throws for a kind that cannot be given here.
    virtual RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward,
                                               const RewardOrigin& origin = {}) = 0;
    // None for a kind that cannot be written down. Throws for a text that names something unknown.
    virtual RewardResultsList GetRewardResults(const SerializedRewardData& serializedReward) = 0;
    virtual void PublishReward(RewardResults& results, const RewardGrant& grant = {}) = 0;
    virtual void ReleaseRewardResults(const RewardResults& results) = 0;  // that were held
    // Both at once, for a reward that a screen will present: nothing flies, and its results are added to `presented`.
    void GrantForScreen(std::shared_ptr<const RewardData> reward, RewardResultsList& presented, RewardGrant grant = {},
                        const RewardOrigin& origin = {.gridVector = GridVector::Null}) {
        grant.ignoreVisuals = true;
        for (auto& results : GetRewardResults(std::move(reward), origin)) {
            PublishReward(*results, grant);
            presented.push_back(std::move(results));
        }
    }

    virtual bool CheckIfResultIsTakingReward(const RewardResults& results) const = 0;  // by a negative amount
    bool CheckIfRewardHasRewardFlow(const RewardResults&) const { return true; }
    virtual void RevokeReward(const RewardData& reward) = 0;  // brings the ads back; all else stays with the player

    // Null for a kind that cannot be written down; throws when a value is missing or cannot be read.
    virtual std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const = 0;

protected:
    ~IRewardGrantingService() = default;
};
