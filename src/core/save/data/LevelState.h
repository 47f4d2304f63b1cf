#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"

// The state of a campaign's current level. The sections are only forward-declared here, so that changing one recompiles
// only the code that uses it. Include a section's header to use it.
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
    Saved<struct CoOpRaceSaveData> CoOpRaceSaveData;  // null until the level is first entered
    bool LevelCompleted = false;
    // Rewards won in a mini-game that the player has not received yet.
    std::vector<struct SerializedRewardData> MissingRewardsFromMiniGame;
    int RandomLevelSeed = NewSeed();  // selects the visuals of the obstacles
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
extern template const Type& typeOf<LevelState>();  // compiled only once, because it is slow to compile
