#pragma once
#include "engine/scene/scene.h"

// The scene of a level: the parts that every level has, and one place for each kind of thing that is put into it.
class LevelKit : public Component {
public:
    Ref<SceneObject> BaseContainer;  // the workers' base, which moves on with each gate
    Ref<SceneObject> StarterBuildingT, SpawnerT;
    Ref<SceneObject> BoxLauncherContainer;  // the place from which boxes fly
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
