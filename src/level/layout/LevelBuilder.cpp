#include "level/layout/LevelBuilder.h"

#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/launcher/SpawnerModel.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/layout/LevelScenery.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/effects/SceneMarkers.h"
#include "presentation/visuals/LevelThemeVisuals.h"

void LevelBuilder::BuildLevel(LevelLayout& layout, const LevelThemeVisuals& visuals) {
    PreSpawnLevelAssets(visuals);
    InitKit(layout, visuals);
    SpawnLevelObjects(layout, visuals);
    _levelGridState->RegisterGatePositionGroup(_gateFactory->GetAllGatePositions());
}

// Pre-warms the object pools with the visuals of obstacles, gates, buildings and the launcher.
void LevelBuilder::PreSpawnLevelAssets(const LevelThemeVisuals& visuals) {
    const auto preSpawn = [&](const std::string& visual) { AddressableFactory::PreSpawnAsset(visual, *_scope); };
    for (const LevelThemeObstacleVisual& obstacle : visuals.AllLevelThemeObstacleVisual) {
        preSpawn(obstacle.VisualElementId);
        for (const std::string& visual : obstacle.VisualElementIds) preSpawn(visual);
    }
    for (const LevelThemeGateVisual& gate : visuals.AllLevelThemeGateVisual) preSpawn(gate.VisualElementId);
    for (const LevelThemeIncomeGeneratorVisual& generator : visuals.AllLevelThemeIncomeGeneratorVisual)
        preSpawn(generator.VisualElementId);
    preSpawn(visuals.SpawnerElementId);
}

void LevelBuilder::InitKit(const LevelLayout& layout, const LevelThemeVisuals& visuals) {
    if (_levelKit->StarterBuildingT) {
        _incomeGeneratorFactory->InitStartingBuilding(
            _levelKit->StarterBuildingT.get(),
            visuals.GetIncomeGeneratorVisual(IncomeGeneratorVariationTypes::Starting));
    }
    if (_levelKit->SpawnerT) {
        _spawnerFactory->InitSpawnerModel(*_levelKit->SpawnerT);
        auto* visual = _levelObjectFactory->SpawnVisualElement(*_levelKit->SpawnerT, visuals.SpawnerElementId);
        if (SpawnerModel* model = _spawnerFactory->Model()) model->SetVisualModel(visual);
    }
    if (!_levelKit->Background) return;
    _levelObjectFactory->SpawnVisualElement(*_levelKit->Background, layout.BackgroundAddressableId);
    _scenery = _levelKit->Background->getBelow<LevelScenery>();
    const auto* camera = _scope->find<CameraController>();
    if (_scenery && camera) _scenery->Colour(*camera->WorldCamera);
}

// Tags the wall to the left of each gate, because a post for the pet to sit on may replace it. The wall at the final
// gate also gets a seat for the pet's rival.
static void MarkPlaceForPet(SceneObject& wall, GridVector cell, const LevelLayout& layout) {
    for (const GateGridObject& gate : layout.Gates) {
        if (cell != GridVector{0, gate.IdPos.z}) continue;
        wall.add<StoneWallVisualTag>();
        if (gate.IsFinalGate)
            spawn("levels/objects/RivalSeat", wall.scope(), wall.parent()).setPosition(wall.position());
    }
}

// Spawns all scene objects first, so that the grid is complete when their instances are created.
void LevelBuilder::SpawnLevelObjects(LevelLayout& layout, const LevelThemeVisuals& visuals) {
    LevelObjectFactory& objects = *_levelObjectFactory;
    for (const GridObject& barrier : layout.Barriers) {
        SceneObject& spawned = objects.SpawnBarrier(barrier, *_levelKit->WallContainer);
        if (_scenery) _scenery->Dress(spawned);
        MarkPlaceForPet(spawned, barrier.IdPos, layout);
    }
    const auto spawnAll = [&](const auto& records, SceneObject& container) {
        std::vector<SceneObject*> spawned;
        for (const auto& record : records) spawned.push_back(&objects.SpawnGridObject(record, container));
        return spawned;
    };
    const std::vector<SceneObject*> obstacles = spawnAll(layout.Obstacles, *_levelKit->ObstacleContainer);
    const std::vector<SceneObject*> generators =
        spawnAll(layout.IncomeGenerators, *_levelKit->IncomeGeneratorContainer);
    const std::vector<SceneObject*> gates = spawnAll(layout.Gates, *_levelKit->GateContainer);
    const std::vector<SceneObject*> metaObstacles = spawnAll(layout.MetaObstacles, *_levelKit->ObstacleContainer);

    for (size_t i = 0; i < obstacles.size(); ++i) {
        _obstacleFactory->CreateInstance(layout.Obstacles[i], layout, obstacles[i]);
    }
    for (size_t i = 0; i < generators.size(); ++i) {
        const IncomeGeneratorGridObject& generator = layout.IncomeGenerators[i];
        _obstacleFactory->CreateInstance(generator, layout, generators[i]);
        _incomeGeneratorFactory->CreateInstance(generator, generators[i],
                                                visuals.GetIncomeGeneratorVisual(generator.IncomeGeneratorVariation));
    }
    for (size_t i = 0; i < gates.size(); ++i) {
        const GateGridObject& gate = layout.Gates[i];
        _obstacleFactory->CreateInstance(gate, layout, gates[i]);
        _gateFactory->CreateInstance(gate, gates[i], visuals.GetGateVisual(gate.GateVariation));
    }
    for (size_t i = 0; i < metaObstacles.size(); ++i) {
        MetaObstacleGridObject& obstacle = layout.MetaObstacles[i];
        const LevelThemeMetaWumbleVisual& visual = visuals.GetMetaWumbleVisual(obstacle.MetaObstacleIndex);
        obstacle.OverrideDestroyParticle = visual.DestroyVisualId;
        _obstacleFactory->CreateInstance(obstacle, layout, metaObstacles[i]);
        _scope->get<MetaObstacleFactory>().CreateInstance(obstacle, metaObstacles[i], visual.VisualElementId);
    }
}
