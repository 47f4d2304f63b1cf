#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardResultsList.h"

class ConfigService;

// Describes one mini-game; each kind has settings of its own.
struct BaseMiniGameSettings : AssetObject {
    std::string MiniGameManager;  // the address of the template that runs it
    virtual MiniGameTypes MiniGameType() const { return MiniGameTypes::JubbleDrop; }
};

// The kind that is really played after a level that names these settings, for previews.
MiniGameTypes MiniGameToBePlayed(const Asset<BaseMiniGameSettings>& named, ConfigService& configService);

// Which mini-game is played, and after what.
struct MiniGameSourceData {
    std::string MiniGameSource;     // "endLevel"
    std::string MiniGameSourceMap;  // "MainGame_12"
    Asset<struct BaseMiniGameSettings> BaseMiniGameSettings;
    RewardResultsList WonAtLastGate{};  // in a race; shown with the mini-game's own
    bool EndsLevel = false;             // the save that holds what this game owes also tells of the level's end
    int Deaths = 0;                     // so often it has begun anew
};
