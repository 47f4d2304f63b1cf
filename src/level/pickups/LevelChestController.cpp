#include "level/pickups/LevelChestController.h"

#include "core/save/SaveHolds.h"
#include "level/api/MarkerMessages.h"
#include "level/pickups/LevelChestFactory.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/GrantMessages.h"

LevelChestController::LevelChestController() {
    on([this](const OnMarkerPlacedByPlayerEvent& placed) {
        if (const LevelChestInstance* chest = _factory->At(placed.PlacementPos))
            OnLevelChestReleased(chest->Id(), chest->WorldPosition());
    });
    on([this](const LevelChestTappedEvent& tap) { OnLevelChestReleased(tap.Id, tap.Position); });
    on(&LevelChestController::Spawn);
}

Saved<SpawnedLevelChestData> LevelChestController::TryGetLevelChestDataById(int id) const {
    return RecordWithId(_factory->LevelChestsData().LevelChestsDataList, id);
}

void LevelChestController::Spawn(const SpawnLevelChestEvent& spawn) {
    LevelChestData& data = _factory->LevelChestsData();
    _factory->CreateLevelChestInstance(
        data.AddLevelChest(LowestFreeId(data.LevelChestsDataList), spawn.ChestType, spawn.Pos, spawn.ProgressionLevel));
}

void LevelChestController::OnLevelChestReleased(int chestId, Vec3 worldPos) {
    const auto record = TryGetLevelChestDataById(chestId);
    if (!record) return;
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
    const SaveTransaction save("OnLevelChestReleased");
    GrantChestEvent grant{{.ChestType = record->ChestType,
                           .ProgressionLevel = record->LevelProgression,
                           .CollectionMethod = ChestCollectionMethodTypes::FromGround,
                           .GridPos = ToGridVector(worldPos)}};
    grant.OnGranted = callback([this, chestId] { _factory->RemoveLevelChestInstance(chestId); });
    publish(grant);
}
