#pragma once
#include "minigames/api/MiniGameSourceData.h"

// A drop board and the crowd runner that may be played in its place.
struct MiniGameABVariantSettings {
    Asset<BaseMiniGameSettings> JubbleDropSettings, RevUvoduzuSettings;
    FIELDS(JubbleDropSettings, RevUvoduzuSettings)
};

struct GlobalRewardedMiniGameSettings : AssetObject {
    bool UseRevUvoduzu = false;
    std::vector<MiniGameABVariantSettings> MiniGameVariantSettings;

    // The crowd runner for a drop board; the drop board itself, and a line in the log, if there is none.
    Asset<BaseMiniGameSettings> GetRevUvoduzuVariant(const Asset<BaseMiniGameSettings>& inSettings) const;
};
