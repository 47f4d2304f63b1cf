#include "minigames/GlobalRewardedMiniGameSettings.h"

#include <algorithm>

#include "engine/base/log.h"

CONTENT(BaseMiniGameSettings)
CONTENT(GlobalRewardedMiniGameSettings, UseRevUvoduzu, MiniGameVariantSettings)

Asset<BaseMiniGameSettings> GlobalRewardedMiniGameSettings::GetRevUvoduzuVariant(
    const Asset<BaseMiniGameSettings>& inSettings) const {
    const auto pair =
        std::ranges::find(MiniGameVariantSettings, inSettings, &MiniGameABVariantSettings::JubbleDropSettings);
    if (pair != MiniGameVariantSettings.end() && pair->RevUvoduzuSettings) return pair->RevUvoduzuSettings;
    logError("Failed to find rev uvoduzu variant for minigame: {}", inSettings.address());
    return inSettings;
}
