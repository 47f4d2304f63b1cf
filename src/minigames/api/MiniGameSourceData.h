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

// Returns the kind of mini-game that really follows a level with these settings. Previews show it.
MiniGameTypes MiniGameToBePlayed(const Asset<BaseMiniGameSettings>& named, ConfigService& configService);

// Says which mini-game is played, and what came before it.
struct MiniGameSourceData {
    std::string MiniGameSource;     // "endLevel"
    std::string MiniGameSourceMap;  // "MainGame_12"
    Asset<struct BaseMiniGameSettings> BaseMiniGameSettings;
    RewardResultsList WonAtLastGate{};  // rewards of a race, which are shown with those of the mini-game
    bool EndsLevel = false;             // the save with this game's rewards also marks the level as completed
    int Deaths = 0;                     // how often the crowd was lost, and the game started again
};
