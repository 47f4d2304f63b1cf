#pragma once
#include "engine/scene/scene.h"

// The fixed parts of a level's scene, and a container for each type of object that is spawned into the level.
class LevelKit : public Component {
public:
    Ref<SceneObject> BaseContainer;  // the workers' base, which moves forward when a checkpoint opens
    Ref<SceneObject> StarterBuildingT, SpawnerT;
    Ref<SceneObject> BoxLauncherContainer;  // where boxes are launched from
    Ref<SceneObject> Background;

    Ref<SceneObject> WallContainer, ObstacleContainer, IncomeGeneratorContainer, GateContainer;
    Ref<SceneObject> WorkerContainer, BoxContainer, GoldContainer, ChestContainer, TreatBoxContainer;
    Ref<SceneObject> GenericSpawnContainer, PlacementHighlightContainer;

    void ResetBasePosition();

protected:
    void Awake() override;

private:
    Vec3 _startingBasePosition;
};
