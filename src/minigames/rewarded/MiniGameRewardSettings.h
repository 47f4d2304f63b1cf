#pragma once
#include "minigames/api/MiniGameSourceData.h"
#include "rewards/granting/Reward.h"

struct ChestRewardOverrideSettings;

// What rewards of a mini-game come to at a level. Every currency is paid as elixir, and other kinds are worth nothing.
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

// The prizes of a mini-game, by ascending points. There is at least one.
struct MinigameRewardProfile : AssetObject {
    std::vector<JDReward> Rewards;

    const JDReward& GetReward(int points) const;           // the next one to reach, else the last
    const JDReward* GetLastReward(int points) const;       // the first that needs so many or more; for analytics
    std::vector<JDReward> GetAllReward(int points) const;  // those reached

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct StandardRewardedMiniGameSettings : BaseMiniGameSettings {
    // The least that is paid, with these cards among those rolled. Without it, that is what the first prizes come to.
    Asset<ChestRewardOverrideSettings> OverrideRewards;
    Asset<MinigameRewardProfile> RewardProfile;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
