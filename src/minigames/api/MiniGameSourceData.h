#pragma once
#include "engine/data/content.h"

// Describes one mini-game; each kind has settings of its own.
struct BaseMiniGameSettings : AssetObject {};

// Which mini-game is played, and after what.
struct MiniGameSourceData {
    std::string MiniGameSource;     // "endLevel"
    std::string MiniGameSourceMap;  // "MainGame_12"
    Asset<struct BaseMiniGameSettings> BaseMiniGameSettings;
};
