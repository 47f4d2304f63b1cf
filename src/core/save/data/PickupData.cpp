#include "core/save/data/PickupData.h"

template <class T>
static void removeById(Records<T>& records, int id) {
    std::erase_if(records, [id](const Record<T>& record) { return record->Id == id; });
}

Saved<BoxedRewardData> BoxData::AddBox(int id, int rewardId, GridVector pos, RewardTypes rewardType,
                                       RewardBoxTypes rewardBoxType) {
    return BoxDataList.emplace_back(BoxedRewardData{id, rewardId, pos, rewardType, rewardBoxType});
}
void BoxData::RemoveBox(int boxId) { removeById(BoxDataList, boxId); }

Saved<SpawnedLevelCurrencyData> LevelCurrencyData::AddLevelCurrency(int id, CurrencyTypes currencyType, double amount,
                                                                    GridVector pos, bool locked) {
    return LevelCurrencyDataList.emplace_back(SpawnedLevelCurrencyData{id, amount, pos, locked, currencyType});
}
void LevelCurrencyData::RemoveBox(int levelCurrencyId) { removeById(LevelCurrencyDataList, levelCurrencyId); }

Saved<SpawnedLevelChestData> LevelChestData::AddLevelChest(int id, ChestTypes chestType, GridVector pos,
                                                           int levelProgression) {
    return LevelChestsDataList.emplace_back(SpawnedLevelChestData{id, chestType, pos, levelProgression});
}
void LevelChestData::RemoveChest(int levelChestId) { removeById(LevelChestsDataList, levelChestId); }

Saved<SpawnedLevelTreatBoxData> LevelTreatBoxData::AddLevelTreatBox(int id, ObstacleRewardTypes obstacleRewardTypes,
                                                                    GridVector pos) {
    return LevelTreatBoxDataList.emplace_back(
        SpawnedLevelTreatBoxData{.Id = id, .Pos = pos, .ObstacleRewardTypes = obstacleRewardTypes, .Converted = true});
}
void LevelTreatBoxData::RemoveTreatBox(int id) { removeById(LevelTreatBoxDataList, id); }

static void convert(TreatBoxStatTypes stat, ObstacleRewardTypes& reward, bool& converted) {
    if (converted) return;
    converted = true;
    switch (stat) {
        case TreatBoxStatTypes::TreatBoxWorkerDps: reward = ObstacleRewardTypes::TreatBoxA; break;
        case TreatBoxStatTypes::TreatBoxAllFactoryIncome: reward = ObstacleRewardTypes::TreatBoxB; break;
        case TreatBoxStatTypes::TreatBoxWorkerCostReduction: reward = ObstacleRewardTypes::TreatBoxC; break;
        default: break;
    }
}
void SpawnedLevelTreatBoxData::Convert() { convert(TreatBoxType, ObstacleRewardTypes, Converted); }
void TreatBoxSaveData::Convert() { convert(StatType, ObstacleType, Converted); }
