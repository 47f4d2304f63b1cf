#include "level/layout/LevelKit.h"

#include "engine/scene/prefab.h"

CONTENT(LevelKit, BaseContainer, StarterBuildingT, SpawnerT, BoxLauncherContainer, Background, WallContainer,
        ObstacleContainer, IncomeGeneratorContainer, GateContainer, WorkerContainer, BoxContainer, GoldContainer,
        ChestContainer, TreatBoxContainer, GenericSpawnContainer, PlacementHighlightContainer)

void LevelKit::Awake() {
    if (BaseContainer) _startingBasePosition = BaseContainer->position();
}

void LevelKit::ResetBasePosition() {
    if (BaseContainer) BaseContainer->setPosition(_startingBasePosition);
}
