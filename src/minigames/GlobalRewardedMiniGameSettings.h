#pragma once
#include "minigames/api/MiniGameSourceData.h"

struct MiniGameCardDistributionSettings;

// A drop board and the crowd runner that may be played in its place.
struct MiniGameABVariantSettings {
    Asset<BaseMiniGameSettings> JubbleDropSettings, RevUvoduzuSettings;
    FIELDS(JubbleDropSettings, RevUvoduzuSettings)
};

// What holds for all boards and tracks.
struct GlobalRewardedMiniGameSettings : AssetObject {
    Asset<MiniGameCardDistributionSettings> CardDistributionSettings;
    int RewardsToGiveIfExited = 0;    // so many of the first prizes are paid in any case
    bool AllowDoubleRewards = false;  // for a video

    // The coins of the drop board.
    int StartingBalls = 0;
    float BallSize = 1, GiantBallSize = 1;
    float BallScaleUpDuration = 0, BallSpawnRate = 0;  // seconds
    int BallModifiedDelay = 0;                         // milliseconds from entering a gate until it acts

    bool UseRevUvoduzu = false;  // every board is replaced by its track
    std::vector<MiniGameABVariantSettings> MiniGameVariantSettings;

    // The crowd runner for a drop board; the drop board itself, and a line in the log, if there is none.
    Asset<BaseMiniGameSettings> GetRevUvoduzuVariant(const Asset<BaseMiniGameSettings>& inSettings) const;
};
