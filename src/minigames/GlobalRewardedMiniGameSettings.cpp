#include "minigames/GlobalRewardedMiniGameSettings.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "minigames/rewarded/CardRoll.h"

CONTENT(BaseMiniGameSettings, MiniGameManager)
CONTENT(GlobalRewardedMiniGameSettings, CardDistributionSettings, StartingBalls, BallSize, GiantBallSize,
        BallScaleUpDuration, BallModifiedDelay, BallSpawnRate, RewardsToGiveIfExited, UseRevUvoduzu, AllowDoubleRewards,
        MiniGameVariantSettings)

static Asset<BaseMiniGameSettings> PairedTrack(const std::vector<MiniGameABVariantSettings>& pairs,
                                               const Asset<BaseMiniGameSettings>& board) {
    const auto pair = std::ranges::find(pairs, board, &MiniGameABVariantSettings::JubbleDropSettings);
    return pair == pairs.end() ? Asset<BaseMiniGameSettings>() : pair->RevUvoduzuSettings;
}

Asset<BaseMiniGameSettings> GlobalRewardedMiniGameSettings::GetRevUvoduzuVariant(
    const Asset<BaseMiniGameSettings>& inSettings) const {
    if (const auto track = PairedTrack(MiniGameVariantSettings, inSettings)) return track;
    logError("Failed to find rev uvoduzu variant for minigame: {}", inSettings.address());
    return inSettings;
}

MiniGameTypes MiniGameToBePlayed(const Asset<BaseMiniGameSettings>& named, ConfigService& configService) {
    const auto& global = configService.GetGlobalConfig<GlobalRewardedMiniGameSettings>();
    const auto track = PairedTrack(global.MiniGameVariantSettings, named);
    if (global.UseRevUvoduzu && track) return track->MiniGameType();
    return named ? named->MiniGameType() : MiniGameTypes::JubbleDrop;
}
