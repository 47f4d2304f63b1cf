#pragma once
#include "core/save/data/PickupData.h"
#include "engine/base/scope.h"

class LevelChestFactory;
struct SpawnLevelChestEvent;

// Puts chests on the ground, and grants one when the player taps it or puts a marker on its cell.
class LevelChestController : public LivingObject {
public:
    LevelChestController();

    Saved<SpawnedLevelChestData> TryGetLevelChestDataById(int id) const;
    void OnLevelChestReleased(int chestId, Vec3 worldPos);

private:
    void Spawn(const SpawnLevelChestEvent& spawn);

    Inject<LevelChestFactory> _factory;
};
