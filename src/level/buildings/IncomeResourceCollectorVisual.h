#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class Animator;
class ITimeService;
class IncomeGeneratorInstance;
class ParticleTrigger;

// The conveyor of a building's model. The box on the conveyor arrives when the cycle ends, and turns into gold when the
// cycle is paid.
class IncomeResourceCollectorVisual : public Component {
public:
    void Init(IncomeGeneratorInstance& generator);

    Ref<SceneObject> FactoryHouseBaseTransform;  // the place where the projectiles of abilities start

protected:
    void Update() override;

    Ref<SceneObject> conveyorStartPoint, conveyorEndPoint, boxParent;
    float animationDuration = 1.5f;  // seconds that the box takes; fewer if the building's cycles get shorter
    Ref<ParticleTrigger> collectParticleTrigger;
    Ref<Animator> collectionAnimator;  // its bool "Active" says whether the belt moves

private:
    float Progression() const;
    void ShowBox(float progression);
    void TriggerDespawnParticle();

    Ref<IncomeGeneratorInstance> _generator;
    float _prevConveyorProgression = -1;  // -1: the box has no place yet
    bool _automatedParticlePlayed = false;
    Inject<ITimeService> _timeService;
};
