#pragma once
#include "minigames/api/MiniGameSourceData.h"

struct MiniGameCardDistributionSettings;

// A drop board and the crowd runner that may be played in its place.
struct MiniGameABVariantSettings {
    Asset<BaseMiniGameSettings> JubbleDropSettings, RevUvoduzuSettings;
    FIELDS(JubbleDropSettings, RevUvoduzuSettings)
};

// The settings for all boards and tracks.
struct GlobalRewardedMiniGameSettings : AssetObject {
    Asset<MiniGameCardDistributionSettings> CardDistributionSettings;
    int RewardsToGiveIfExited = 0;    // how many prizes are paid at least, unless a game has OverrideRewards
    bool AllowDoubleRewards = false;  // whether the reward screen offers double rewards for a video

    // These fields concern the coins of the drop board.
    int StartingBalls = 0;
    float BallSize = 1, GiantBallSize = 1;
    float BallScaleUpDuration = 0, BallSpawnRate = 0;  // seconds
    int BallModifiedDelay = 0;                         // milliseconds from entering a gate until it acts

    bool UseRevUvoduzu = false;  // whether the crowd runner is played in place of the drop board
    std::vector<MiniGameABVariantSettings> MiniGameVariantSettings;

    // Returns the crowd runner that replaces a drop board. If there is none, this returns the drop board, and logs
    // that.
    Asset<BaseMiniGameSettings> GetRevUvoduzuVariant(const Asset<BaseMiniGameSettings>& inSettings) const;
};
