#pragma once
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/WorkforceData.h"

struct LevelStateData {
    GridVector BaseGridPosition;
    FIELDS("A", BaseGridPosition)
};

// The level that a campaign is playing. `struct` tells a section's type from the member of the same name.
struct LevelState {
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
    std::vector<SerializedRewardData> MissingRewardsFromMiniGame;  // won there, and still owed
    int RandomLevelSeed = NewSeed();                               // chooses how each obstacle looks
    Record<struct MetaObstacleSaveData> MetaObstacleSaveData;
    Record<AbilityMapDataContainer> AbilitySaveData;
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
