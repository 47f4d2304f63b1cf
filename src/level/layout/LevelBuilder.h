#pragma once
#include "engine/base/scope.h"

class GateFactory;
class IncomeGeneratorFactory;
class LevelGridState;
class LevelKit;
class LevelObjectFactory;
class LevelScenery;
class ObstacleFactory;
class SpawnerFactory;
struct LevelLayout;
struct LevelThemeVisuals;

// Builds a level from its layout, inside the level's LevelKit. Call BuildLevel once per level.
class LevelBuilder : public LivingObject {
public:
    void BuildLevel(LevelLayout& layout, const LevelThemeVisuals& visuals);

private:
    void PreSpawnLevelAssets(const LevelThemeVisuals& visuals);
    void InitKit(const LevelLayout& layout, const LevelThemeVisuals& visuals);
    void SpawnLevelObjects(LevelLayout& layout, const LevelThemeVisuals& visuals);

    Inject<Scope> _scope;
    Inject<LevelKit> _levelKit;
    Inject<LevelGridState> _levelGridState;
    Inject<LevelObjectFactory> _levelObjectFactory;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<GateFactory> _gateFactory;
    Inject<SpawnerFactory> _spawnerFactory;
    Ref<LevelScenery> _scenery;  // null if the background has no scenery
};
