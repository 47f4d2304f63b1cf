#include "level/pickups/LevelChestFactory.h"

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "level/layout/LevelKit.h"
#include "rewards/chests/ChestSettings.h"

LevelChestFactory::LevelChestFactory() : _allChestSettings(_configService->NeedDynamicConfig<AllChestSettings>()) {
    on([this](const GetSaveDataEvent& sections) { _levelChestData = sections.GetSaveData<LevelChestData>(); });
    on([this](const SaveDataLoadedEvent&) {
        for (const auto& record : LevelChestsData().LevelChestsDataList) CreateLevelChestInstance(record);
    });
}

void LevelChestFactory::CreateLevelChestInstance(const Saved<SpawnedLevelChestData>& record) {
    const ChestTypes type = record->ChestType;
    const bool isMagic = type == ChestTypes::MagicWumbleSmall || type == ChestTypes::MagicWumbleLarge;
    Place(record, _allChestSettings.GetChestSettings(type).LevelChestModelPrefab(), *_levelKit->ChestContainer,
          isMagic ? WorldSpaceTouchableTypes::MagicChests : WorldSpaceTouchableTypes::Chest);
}

void LevelChestFactory::RemoveLevelChestInstance(int chestId) {
    LevelChestsData().RemoveChest(chestId);
    TakeAway(chestId);
}

LevelChestInstance* LevelChestFactory::FirstOfTypes(const std::vector<ChestTypes>& types) const {
    return First([&](const LevelChestInstance& chest) { return std::ranges::count(types, chest.ChestType()) > 0; });
}

std::string LevelChestFactory::VisualOf(const LevelChestInstance& chest) const {
    const AssetReference& look =
        _allChestSettings.GetChestSettings(chest.ChestType()).GetLevelChestRewardPrefabAddress();
    if (!look.IsSet()) {
        logError(
            "[LevelChestFactory] Attempted to find visuals for level currency instance ID# {} ({}) but was unable to "
            "find visuals for '{}'",
            chest.Id(), chest.Pos().ToString(), enumName(chest.ChestType()));
    }
    return look.Address;
}
