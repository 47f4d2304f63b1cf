#pragma once
#include "minigames/api/MiniGameSourceData.h"
#include "rewards/granting/Reward.h"

struct ChestRewardOverrideSettings;

// What a mini-game's rewards are worth at a given level. Only RewardScaledCard and RewardMiniGameScaledCurrency count;
// the currency is paid as elixir.
struct MiniGamePrize {
    double Elixir = 0;
    int Cards = 0;

    static MiniGamePrize Of(const MiniGameRewardBase& reward, int levelIndex);
    MiniGamePrize& operator+=(const MiniGamePrize& more);
};

struct JDReward {
    int PointsNeeded = 0;
    Asset<MiniGameRewardBase> Reward;
    FIELDS(PointsNeeded, Reward)
};

// The prizes of a mini-game, in ascending order of the points needed.
struct MinigameRewardProfile : AssetObject {
    std::vector<JDReward> Rewards;

    const JDReward& GetReward(int points) const;  // the next prize to win, or the last one
    // Despite its name, returns the first prize that needs at least this many points, or null.
    const JDReward* GetLastReward(int points) const;
    std::vector<JDReward> GetAllReward(int points) const;  // all prizes won with this many points

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct StandardRewardedMiniGameSettings : BaseMiniGameSettings {
    // The guaranteed minimum reward, which can include specific cards. If this is empty, the minimum is the first
    // RewardsToGiveIfExited prizes.
    Asset<ChestRewardOverrideSettings> OverrideRewards;
    Asset<MinigameRewardProfile> RewardProfile;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
