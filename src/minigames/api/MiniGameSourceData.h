#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardResultsList.h"

class ConfigService;

// Describes one mini-game; each kind has settings of its own.
struct BaseMiniGameSettings : AssetObject {
    std::string MiniGameManager;  // the address of the prefab that runs the mini-game
    virtual MiniGameTypes MiniGameType() const { return MiniGameTypes::JubbleDrop; }
};

// Returns which mini-game is really played when `named` is asked for: the crowd runner may replace a drop board.
MiniGameTypes MiniGameToBePlayed(const Asset<BaseMiniGameSettings>& named, ConfigService& configService);

// Says which mini-game is played, and what came before it.
struct MiniGameSourceData {
    std::string MiniGameSource;     // what led to the mini-game, such as "endLevel"
    std::string MiniGameSourceMap;  // where the player came from, such as "MainGame_12" or, in an event, "LTE_12"
    Asset<struct BaseMiniGameSettings> BaseMiniGameSettings;
    RewardResultsList WonAtLastGate{};  // rewards of a race, which are shown with those of the mini-game
    bool EndsLevel = false;             // whether the save with the rewards also marks the level as completed
    int Deaths = 0;                     // how often the crowd was lost, and the game started again
};
