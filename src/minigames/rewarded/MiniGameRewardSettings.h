#pragma once
#include "minigames/api/MiniGameSourceData.h"
#include "rewards/granting/Reward.h"

struct ChestRewardOverrideSettings;

// Says what a mini-game's rewards are worth at a level. Only RewardScaledCard and RewardMiniGameScaledCurrency count;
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

// The prizes of a mini-game, by ascending points.
struct MinigameRewardProfile : AssetObject {
    std::vector<JDReward> Rewards;

    const JDReward& GetReward(int points) const;           // the next prize to reach, or the last one
    const JDReward* GetLastReward(int points) const;       // the first prize that needs at least so many points
    std::vector<JDReward> GetAllReward(int points) const;  // all prizes that are reached

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct StandardRewardedMiniGameSettings : BaseMiniGameSettings {
    // The least that the game pays. Its cards are among those that the player gets. If this is empty, the game pays at
    // least the first RewardsToGiveIfExited prizes.
    Asset<ChestRewardOverrideSettings> OverrideRewards;
    Asset<MinigameRewardProfile> RewardProfile;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
