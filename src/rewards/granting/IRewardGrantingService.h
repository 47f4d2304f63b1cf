#pragma once
#include "rewards/api/RewardResults.h"

struct SerializedRewardData;

ENUM(RewardReceivedFrom, FromGameplay, FromPurchase, FromLTE, FromCoOpetitionRace, FromJubbleBoneRewardTrack,
     FromMagicWumbleBackFill, FromBattlePass)

// Where a reward comes from. Currency flies from the screen position `pos` or, if that is zero, from the cell
// `gridVector`. Workers and bombs spawn on the cell if it is free, otherwise on another one. GridVector::Null means any
// free cell.
struct RewardSourcePosition {
    GridVector gridVector;
    Vec3 pos;
    bool allowScaling = false;  // scales item rewards for the player's A/B test group
};

struct RewardGrantOptions {
    RewardBoxTypes boxType = RewardBoxTypes::None;  // the box that contains the worker or bomb (Dare Diri)
    RewardReceivedFrom rewardReceivedFrom = RewardReceivedFrom::FromGameplay;
    bool holdReward = false;     // grants currency or a worker now, but hides it until ReleaseRewardResults
    bool ignoreVisuals = false;  // currency does not fly to the bar
    double multiplier = 1;       // multiplies the amounts of some rewards, such as currency and cards
    bool forceMainGame = false;  // grants most kinds of reward in the main campaign, even during an event

    int MultipliedCards(int cards) const;
};

// Grants rewards in two steps: call GetRewardResults, then PublishReward for each result.
class IRewardGrantingService {
public:
    // Creates the results of a reward without granting them. Throws if the reward cannot be granted, for example
    // because it needs a level.
    virtual RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward,
                                               const RewardSourcePosition& origin = {}) = 0;
    // Creates the results for a saved or gifted reward. Returns an empty list for display-only rewards. Throws if a
    // value is invalid.
    virtual RewardResultsList GetRewardResults(const SerializedRewardData& serializedReward) = 0;
    virtual void PublishReward(RewardResults& results, const RewardGrantOptions& grant = {}) = 0;
    // Shows a reward that was granted with `holdReward`.
    virtual void ReleaseRewardResults(const RewardResults& results) = 0;
    // Grants a reward that a screen will show, and adds its results to `presented`. Currency does not fly to the bar.
    void GrantForScreen(std::shared_ptr<const RewardData> reward, RewardResultsList& presented,
                        RewardGrantOptions grant = {},
                        const RewardSourcePosition& origin = {.gridVector = GridVector::Null}) {
        grant.ignoreVisuals = true;
        for (auto& results : GetRewardResults(std::move(reward), origin)) {
            PublishReward(*results, grant);
            presented.push_back(std::move(results));
        }
    }

    // Returns whether the reward has a negative amount, and so takes something from the player.
    virtual bool CheckIfResultIsTakingReward(const RewardResults& results) const = 0;
    bool CheckIfRewardHasRewardFlow(const RewardResults&) const { return true; }
    // Brings the ads back if the reward had removed them. Other rewards stay with the player.
    virtual void RevokeReward(const RewardData& reward) = 0;

    // Deserialises a reward, and updates the ID of a renamed card. Returns null for display-only rewards. Throws if a
    // required value is missing, or if the data cannot be parsed.
    virtual std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const = 0;

protected:
    ~IRewardGrantingService() = default;
};
