#include "level/pickups/LevelTreatBoxFactory.h"

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/save/SaveMessages.h"
#include "core/util/Random.h"
#include "engine/base/log.h"
#include "level/api/MarkerMessages.h"
#include "level/layout/LevelKit.h"
#include "level/pickups/PickupSettings.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/TreatBoxSettings.h"

LevelTreatBoxFactory::LevelTreatBoxFactory()
    : _levelTreatBoxSettings(_configService->NeedDynamicConfig<LevelTreatBoxSettings>()),
      _globalTreatBoxSettings(_configService->GetGlobalConfig<GlobalTreatBoxSettings>()) {
    on([this](const GetSaveDataEvent& sections) { _levelTreatBoxData = sections.GetSaveData<LevelTreatBoxData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    on([this](const SpawnLevelTreatBoxEvent& spawn) { CreateNewLevelTreatBoxInstance(spawn.TreatBoxType, spawn.Pos); });
    on([this](const LevelTreatBoxTappedEvent& tap) { OnLevelTreatBoxReleased(tap.Id, tap.Position); });
    on([this](const OnMarkerPlacedByPlayerEvent& placed) {
        if (const auto* box = At(placed.PlacementPos)) OnLevelTreatBoxReleased(box->Id(), box->WorldPosition());
    });
    PreSpawn(_globalTreatBoxSettings.LevelTreatBoxModelPrefab);
    for (const LevelTreatBoxVisuals& visuals : _levelTreatBoxSettings.AllTreatBoxVisuals)
        PreSpawn(visuals.CollectableTreatBoxVisual);
}

void LevelTreatBoxFactory::RegisterStateData() {
    for (const auto& record : _levelTreatBoxData->LevelTreatBoxDataList) {
        record->Convert();
        CreateLevelInstance(record);
    }
}

void LevelTreatBoxFactory::CreateNewLevelTreatBoxInstance(ObstacleRewardTypes kind, GridVector cell) {
    const int id = LowestFreeId(_levelTreatBoxData->LevelTreatBoxDataList);
    CreateLevelInstance(_levelTreatBoxData->AddLevelTreatBox(id, kind, cell));
}

// If the campaign no longer has this kind of treat box, the box changes to a random other kind. If the campaign has no
// treat boxes at all, the box stays in the save but is not shown.
void LevelTreatBoxFactory::CreateLevelInstance(const Saved<SpawnedLevelTreatBoxData>& record) {
    const auto& settings = _configService->NeedDynamicConfig<TreatBoxSettings>();
    const auto& kinds = settings.AllTreatBoxMappedData;
    if (kinds.empty()) return;
    if (!settings.TryGetMapping(record->ObstacleRewardTypes))
        record->ObstacleRewardTypes = kinds[size_t(GameRandom->NextInt(int(kinds.size())))].TreatBoxType;
    Place(record, _globalTreatBoxSettings.LevelTreatBoxModelPrefab, *_levelKit->TreatBoxContainer,
          WorldSpaceTouchableTypes::Chest);
}

void LevelTreatBoxFactory::RemoveLevelTreatBoxInstance(int id) {
    _levelTreatBoxData->RemoveTreatBox(id);
    TakeAway(id);
}

Saved<SpawnedLevelTreatBoxData> LevelTreatBoxFactory::TryGetLevelTreatBoxDataById(int id) const {
    return RecordWithId(_levelTreatBoxData->LevelTreatBoxDataList, id);
}

void LevelTreatBoxFactory::OnLevelTreatBoxReleased(int id, Vec3 worldPosition) {
    const auto record = TryGetLevelTreatBoxDataById(id);
    if (!record) return;
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
    const SaveTransaction save("OnLevelChestReleased");
    publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = record->ObstacleRewardTypes,
                                           .Position = worldPosition,
                                           .OnGranted = callback([this, id] { RemoveLevelTreatBoxInstance(id); })});
}

std::string LevelTreatBoxFactory::VisualOf(const LevelTreatBoxInstance& box) const {
    for (const LevelTreatBoxVisuals& visuals : _levelTreatBoxSettings.AllTreatBoxVisuals) {
        if (visuals.ObstacleType == box.StatType()) return visuals.CollectableTreatBoxVisual.Address;
    }
    logError(
        "[LevelTreatBoxFactory] Attempted to find visuals for level treat box instance ID# {} ({}) but was unable to "
        "find visuals for '{}'",
        box.Id(), box.Pos().ToString(), enumName(box.StatType()));
    return "";
}
