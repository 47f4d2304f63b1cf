#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/StatTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"

// The reward for breaking one obstacle.
struct BasicObstacleReward {
    RewardTypes RewardType{};
    ChestTypes ChestRewardType{};
    CurrencyTypes CurrencyRewardType{};
    TreatBoxStatTypes TreatBoxStatType{};
    double Value = 0;  // the amount; for CurrencyInSeconds in reward lists, the seconds of income
    double Scale = 0;  // the stage that the reward scales with; in reward lists, only used during events
    FIELDS(RewardType, ChestRewardType, CurrencyRewardType, TreatBoxStatType, Value, Scale)
};

// The rewards for breaking a level's plain obstacles, in the order in which they are broken.
struct BasicObstacleRewardListSettings : AssetObject {
    std::vector<BasicObstacleReward> BasicRewardList;
    bool Repeats = false;  // whether the list wraps around after its last entry

    const BasicObstacleReward* TryGetObstacleReward(int index) const;  // null beyond the end, unless the list repeats
};

// The rewards for breaking obstacles in a campaign, by reward type. Plain obstacles have the type `Random`: their
// rewards are listed in the level's BasicObstacleRewardListSettings, but some of the amounts are set here.
struct ObstacleRewardSettings : AssetObject, IDynamicConfig {
    BasicObstacleReward GetRewardResultType(ObstacleRewardTypes type, int stage) const;  // throws for Random
    static ChestTypes GetChestReward(ObstacleRewardTypes type);                          // throws unless it is a chest
    double GetGemsRewardAmount(ObstacleRewardTypes type) const;
    double GetElixirRewardAmount(ObstacleRewardTypes type, int stage) const;
    double GetTrophiesRewardAmount(ObstacleRewardTypes type, int stage) const;
    BasicObstacleReward GetMetaObstacleReward(int stage) const;
    float GetSecondsOfGoldRewardAmount() const { return _randomRewardSettings.SecondsOfGoldToReward; }

    struct Gold {
        float SecondsOfGoldToReward = 30;
        FIELDS(SecondsOfGoldToReward)
    } _randomRewardSettings;
    struct Gems {
        int RequiredProgressionToSpawn = 0;
        double GemsFromSmallGemObstacles = 2, GemsFromLargeGemObstacles = 4;
        double MinGemsFromStandardObstacles = 1, MaxGemsFromStandardObstacles = 2;
        FIELDS(RequiredProgressionToSpawn, GemsFromSmallGemObstacles, GemsFromLargeGemObstacles,
               MinGemsFromStandardObstacles, MaxGemsFromStandardObstacles)
    } _gemsRewardSettings;
    struct Elixir {
        int RequiredProgressionToSpawn = 0;
        double BaseMinAmountToReceive = 0, BaseMaxAmountToReceive = 0;
        float MinLinearProgression = 0, MinCoefficient2 = 0, MinCoefficient3 = 0;
        float MaxLinearProgression = 0, MaxCoefficient2 = 0, MaxCoefficient3 = 0;
        float StandardObstacleMultiplier = 0.25f, SmallElixirObstacleMultiplier = 1.5f;
        float LargeElixirObstacleMultiplier = 3;
        FIELDS(RequiredProgressionToSpawn, BaseMinAmountToReceive, BaseMaxAmountToReceive, MinLinearProgression,
               MinCoefficient2, MinCoefficient3, MaxLinearProgression, MaxCoefficient2, MaxCoefficient3,
               StandardObstacleMultiplier, SmallElixirObstacleMultiplier, LargeElixirObstacleMultiplier)
    } _elixirRewardSettings;
    struct Trophies {
        int RequiredProgressionToSpawn = 0;
        double BaseMinAmountToReceive = 0, BaseMaxAmountToReceive = 0;
        float MinLinearProgression = 0, MaxLinearProgression = 0;
        float StandardObstacleMultiplier = 0.5f, TrophyObstacleMultiplier = 2.5f;
        FIELDS(RequiredProgressionToSpawn, BaseMinAmountToReceive, MinLinearProgression, BaseMaxAmountToReceive,
               MaxLinearProgression, StandardObstacleMultiplier, TrophyObstacleMultiplier)
    } _trophiesRewardSettings;
    std::vector<RewardHolder> allMagicObstacleRewards;  // each magic obstacle pays one of these at random

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
