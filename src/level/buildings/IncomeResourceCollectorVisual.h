#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class Animator;
class ITimeService;
class IncomeGeneratorInstance;
class ParticleTrigger;

// On the look of a building: the conveyor. Its box arrives when the cycle ends, and turns into gold when that is paid.
class IncomeResourceCollectorVisual : public Component {
public:
    void Init(IncomeGeneratorInstance& generator);

    Ref<SceneObject> FactoryHouseBaseTransform;  // for what is to fly to the building

protected:
    void Update() override;

    Ref<SceneObject> conveyorStartPoint, conveyorEndPoint, boxParent;
    float animationDuration = 1.5f;  // seconds of the ride; they shrink with the cycle
    Ref<ParticleTrigger> collectParticleTrigger;
    Ref<Animator> collectionAnimator;  // is told whether the belt is "Active"

private:
    float Progression() const;
    void ShowBox(float progression);
    void TriggerDespawnParticle();

    Ref<IncomeGeneratorInstance> _generator;
    float _prevConveyorProgression = -1;  // the box is not placed yet
    bool _automatedParticlePlayed = false;
    Inject<ITimeService> _timeService;
};
