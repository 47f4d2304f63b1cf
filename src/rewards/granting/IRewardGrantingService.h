#pragma once
#include "rewards/api/RewardResults.h"

struct SerializedRewardData;

ENUM(RewardReceivedFrom, FromGameplay, FromPurchase, FromLTE, FromCoOpetitionRace, FromJubbleBoneRewardTrack,
     FromMagicWumbleBackFill, FromBattlePass)

// Where a reward comes from: the point `pos` of the screen or, if that is zero, the cell `gridVector`. For
// GridVector::Null a worker looks for a free cell.
struct RewardSourcePosition {
    GridVector gridVector;
    Vec3 pos;
    bool allowScaling = false;  // scales the number of items for the player's test group
};

// How a reward is given.
struct RewardGrantOptions {
    RewardBoxTypes boxType = RewardBoxTypes::None;  // the box in which a worker or dare diri comes
    RewardReceivedFrom rewardReceivedFrom = RewardReceivedFrom::FromGameplay;
    bool holdReward = false;     // the player owns the reward now, but sees it only after ReleaseRewardResults
    bool ignoreVisuals = false;  // currency does not fly
    double multiplier = 1;       // multiplies the amounts of plain currency and cards
    bool forceMainGame = false;  // gives the reward in the main campaign, even while an event is played

    int MultipliedCards(int cards) const;
};

// Gives the player a reward in two steps: get the results of the reward, then publish each of them.
class IRewardGrantingService {
public:
    // Works out what the player gets from the reward, and gives nothing yet. Throws for a kind that cannot be given
    // here.
    virtual RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward,
                                               const RewardSourcePosition& origin = {}) = 0;
    // Works out the results of a reward from a save or a gift. Returns nothing for a kind that is only shown. Throws
    // for wrong values.
    virtual RewardResultsList GetRewardResults(const SerializedRewardData& serializedReward) = 0;
    virtual void PublishReward(RewardResults& results, const RewardGrantOptions& grant = {}) = 0;
    virtual void ReleaseRewardResults(const RewardResults& results) = 0;  // shows results that were held back
    // Gives a reward that a screen will present, and adds its results to `presented`. Currency does not fly to the bar.
    void GrantForScreen(std::shared_ptr<const RewardData> reward, RewardResultsList& presented,
                        RewardGrantOptions grant = {},
                        const RewardSourcePosition& origin = {.gridVector = GridVector::Null}) {
        grant.ignoreVisuals = true;
        for (auto& results : GetRewardResults(std::move(reward), origin)) {
            PublishReward(*results, grant);
            presented.push_back(std::move(results));
        }
    }

    // Tells whether the reward takes something from the player, by a negative amount.
    virtual bool CheckIfResultIsTakingReward(const RewardResults& results) const = 0;
    bool CheckIfRewardHasRewardFlow(const RewardResults&) const { return true; }
    virtual void RevokeReward(const RewardData& reward) = 0;  // brings the ads back; all else stays with the player

    // Reads a reward from its saved form. A card that was renamed since has its new name. Returns null for a kind that
    // is only shown. Throws if a value is missing or cannot be read.
    virtual std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const = 0;

protected:
    ~IRewardGrantingService() = default;
};
