#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class Animator;
class ITimeService;
class IncomeGeneratorInstance;
class ParticleTrigger;

// Animates the conveyor of a building's model. The box reaches the end of the belt when the income cycle ends, and a
// particle effect plays when the cycle is paid.
class IncomeResourceCollectorVisual : public Component {
public:
    void Init(IncomeGeneratorInstance& generator);

    Ref<SceneObject> FactoryHouseBaseTransform;  // where projectiles of abilities start

protected:
    void Update() override;

    Ref<SceneObject> conveyorStartPoint, conveyorEndPoint, boxParent;
    float animationDuration = 1.5f;  // seconds the box takes at the building's base speed; scales with the cycle length
    Ref<ParticleTrigger> collectParticleTrigger;
    Ref<Animator> collectionAnimator;  // its bool "Active" is true while the belt moves

private:
    float Progression() const;
    void ShowBox(float progression);
    void TriggerDespawnParticle();

    Ref<IncomeGeneratorInstance> _generator;
    float _prevConveyorProgression = -1;  // -1 until the box is first positioned
    bool _automatedParticlePlayed = false;
    Inject<ITimeService> _timeService;
};
