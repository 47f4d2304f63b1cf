#pragma once
#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"

// Pickups on the grid: boxes, currency, chests and treat boxes. Code that adds a pickup must choose an id that is
// unique among pickups of the same kind.

struct BoxedRewardData {
    int Id = 0;
    int RewardId = 0;  // the id of the reward in the box
    GridVector Pos;
    RewardTypes RewardType{};
    RewardBoxTypes RewardBoxType = RewardBoxTypes::NormalBox;
    FIELDS("A", Id, "B", RewardId, "C", Pos, "D", RewardType, "E", RewardBoxType)
};

struct BoxData {
    Records<BoxedRewardData> BoxDataList;
    FIELDS("A", BoxDataList)

    Saved<BoxedRewardData> AddBox(int id, int rewardId, GridVector pos, RewardTypes rewardType,
                                  RewardBoxTypes rewardBoxType);
    void RemoveBox(int boxId);
};

struct SpawnedLevelCurrencyData {
    int Id = 0;
    double Amount = 0;
    GridVector Pos;
    bool Locked = false;  // cannot be collected yet
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    FIELDS("A", Id, "B", Amount, "C", Pos, "D", Locked, "E", CurrencyType)
};

struct LevelCurrencyData {
    Records<SpawnedLevelCurrencyData> LevelCurrencyDataList;
    FIELDS("A", LevelCurrencyDataList)

    Saved<SpawnedLevelCurrencyData> AddLevelCurrency(int id, CurrencyTypes currencyType, double amount, GridVector pos,
                                                     bool locked);
    void RemoveBox(int levelCurrencyId);
};

struct SpawnedLevelChestData {
    int Id = 0;
    ChestTypes ChestType{};
    GridVector Pos;
    int LevelProgression = 0;  // the progression level that determines the chest's contents
    FIELDS("A", Id, "B", ChestType, "C", Pos, "D", LevelProgression)
};

struct LevelChestData {
    Records<SpawnedLevelChestData> LevelChestsDataList;
    FIELDS("A", LevelChestsDataList)

    Saved<SpawnedLevelChestData> AddLevelChest(int id, ChestTypes chestType, GridVector pos, int levelProgression);
    void RemoveChest(int levelChestId);
};

// Old saves identify a treat box by the stat that it changes, new saves by its obstacle reward type. Call Convert
// before using a treat box from a save.
struct SpawnedLevelTreatBoxData {
    int Id = 0;
    TreatBoxStatTypes TreatBoxType{};  // only in old saves
    GridVector Pos;
    enum ObstacleRewardTypes ObstacleRewardTypes {};
    bool Converted = false;
    FIELDS("A", Id, "B", TreatBoxType, "C", Pos, "D", ObstacleRewardTypes, "E", Converted)

    void Convert();
};

struct LevelTreatBoxData {
    Records<SpawnedLevelTreatBoxData> LevelTreatBoxDataList;
    FIELDS("A", LevelTreatBoxDataList)

    Saved<SpawnedLevelTreatBoxData> AddLevelTreatBox(int id, ObstacleRewardTypes obstacleRewardTypes, GridVector pos);
    void RemoveTreatBox(int id);
};

// The bonus of a collected treat box.
struct TreatBoxSaveData {
    TreatBoxStatTypes StatType{};  // only in old saves
    bool HasAdWatchedValue = false;
    ObstacleRewardTypes ObstacleType{};
    bool Converted = false;
    FIELDS("A", StatType, "B", HasAdWatchedValue, "C", ObstacleType, "D", Converted)

    void Convert();
};

struct AllTreatBoxSaveData {
    Records<TreatBoxSaveData> TreatBoxSaveDataList;
    FIELDS("A", TreatBoxSaveDataList)
};
