#pragma once
#include "core/save/data/PickupData.h"
#include "engine/base/scope.h"

class LevelChestFactory;
struct SpawnLevelChestEvent;

// Spawns chests on the ground, and grants a chest when the player taps it or drops a marker (such as a worker) on it.
class LevelChestController : public LivingObject {
public:
    LevelChestController();

    Saved<SpawnedLevelChestData> TryGetLevelChestDataById(int id) const;
    void OnLevelChestReleased(int chestId, Vec3 worldPos);

private:
    void Spawn(const SpawnLevelChestEvent& spawn);

    Inject<LevelChestFactory> _factory;
};
