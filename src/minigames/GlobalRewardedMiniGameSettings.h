#pragma once
#include "minigames/api/MiniGameSourceData.h"

struct MiniGameCardDistributionSettings;

// A drop board, and the crowd runner track that can replace it.
struct MiniGameABVariantSettings {
    Asset<BaseMiniGameSettings> JubbleDropSettings, RevUvoduzuSettings;
    FIELDS(JubbleDropSettings, RevUvoduzuSettings)
};

// The settings shared by all drop boards and crowd runner tracks.
struct GlobalRewardedMiniGameSettings : AssetObject {
    Asset<MiniGameCardDistributionSettings> CardDistributionSettings;
    int RewardsToGiveIfExited = 0;    // number of prizes that are guaranteed, unless a game has OverrideRewards
    bool AllowDoubleRewards = false;  // whether the player can double the rewards by watching an ad

    // These fields are for the coins on the drop board.
    int StartingBalls = 0;
    float BallSize = 1, GiantBallSize = 1;
    float BallScaleUpDuration = 0, BallSpawnRate = 0;  // seconds
    int BallModifiedDelay = 0;  // milliseconds before a gate destroys, enlarges or copies a coin that touches it

    bool UseRevUvoduzu = false;  // whether crowd runner tracks replace the drop boards
    std::vector<MiniGameABVariantSettings> MiniGameVariantSettings;

    // Returns the crowd runner track that replaces a drop board. Without one, logs an error and returns the drop board.
    Asset<BaseMiniGameSettings> GetRevUvoduzuVariant(const Asset<BaseMiniGameSettings>& inSettings) const;
};
