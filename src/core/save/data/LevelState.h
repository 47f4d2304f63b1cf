#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"

// The level that is being played in a campaign. The sections are only declared here, so that a change to one of them
// recompiles only the code that uses it: include the header of a section to use it.
struct LevelState {
    LevelState();
    std::map<CurrencyTypes, double> Currencies;  // gold
    Record<struct AllIncomeGeneratorData> AllIncomeGeneratorData;
    Record<struct WorkforceData> WorkforceData;
    Record<struct ObstacleSetData> ObstacleSetData;
    Record<struct BoxData> BoxData;
    Record<struct SpawnerData> SpawnerData;
    Record<struct LevelCurrencyData> LevelCurrencyData;
    Record<struct LevelChestData> LevelChestData;
    Record<struct GateData> GateData;
    Record<struct LevelStateData> LevelStateData;
    Record<struct LevelTreatBoxData> LevelTreatBoxData;
    Record<struct AllTreatBoxSaveData> AllTreatBoxSaveData;
    Record<struct DareDirisMapData> DareDirisMapData;
    Saved<struct CoOpRaceSaveData> CoOpRaceSaveData;  // none until the level is first entered
    bool LevelCompleted = false;
    // Rewards that were won in a mini-game, but that the player has not got yet.
    std::vector<struct SerializedRewardData> MissingRewardsFromMiniGame;
    int RandomLevelSeed = NewSeed();  // chooses how each obstacle looks
    Record<struct MetaObstacleSaveData> MetaObstacleSaveData;
    Record<struct AbilityMapDataContainer> AbilitySaveData;
    Record<struct DerizurodoruLevelData> DerizurodoruLevelData;
    Record<struct BattlePassLevelData> BattlePassLevelData;
    FIELDS("A", Currencies, "B", AllIncomeGeneratorData, "C", WorkforceData, "D", ObstacleSetData, "E", BoxData, "F",
           SpawnerData, "G", LevelCurrencyData, "H", LevelChestData, "I", GateData, "J", LevelStateData, "K",
           LevelTreatBoxData, "L", AllTreatBoxSaveData, "M", DareDirisMapData, "N", CoOpRaceSaveData, "O",
           LevelCompleted, "P", MissingRewardsFromMiniGame, "Q", RandomLevelSeed, "R", MetaObstacleSaveData, "S",
           AbilitySaveData, "T", DerizurodoruLevelData, "U", BattlePassLevelData)

private:
    static int NewSeed();
};
extern template const Type& typeOf<LevelState>();  // compiled once, as it takes long
