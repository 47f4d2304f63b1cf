#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardResultsList.h"

class ConfigService;

// Base class of the settings for a drop board or a crowd runner track.
struct BaseMiniGameSettings : AssetObject {
    std::string MiniGameManager;  // the address of the prefab that runs the mini-game
    virtual MiniGameTypes MiniGameType() const { return MiniGameTypes::JubbleDrop; }
};

// Returns the type of mini-game that is played when the settings `named` are requested: a crowd runner track may
// replace a drop board.
MiniGameTypes MiniGameToBePlayed(const Asset<BaseMiniGameSettings>& named, ConfigService& configService);

// Describes the mini-game to play, and what led to it.
struct MiniGameSourceData {
    std::string MiniGameSource;  // what led to the mini-game, such as "endLevel"
    // Where the player came from: "MainGame_12" or, in an event, "LTE_12". The number is the main campaign's level.
    std::string MiniGameSourceMap;
    Asset<struct BaseMiniGameSettings> BaseMiniGameSettings;
    RewardResultsList WonAtLastGate{};  // race rewards to show together with those of the mini-game
    bool EndsLevel = false;             // whether saving the rewards also marks the level as completed
    int Deaths = 0;                     // how many times the crowd died and the game was restarted
};
