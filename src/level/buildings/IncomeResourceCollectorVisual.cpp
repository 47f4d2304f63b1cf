#include "level/buildings/IncomeResourceCollectorVisual.h"

#include <algorithm>
#include <limits>

#include "core/time/ITimeService.h"
#include "engine/animation/animator.h"
#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "presentation/effects/particles/ParticleTrigger.h"

CONTENT(IncomeResourceCollectorVisual, conveyorStartPoint, conveyorEndPoint, boxParent, animationDuration,
        collectParticleTrigger, collectionAnimator, FactoryHouseBaseTransform)

using States = IncomeGeneratorStates;

static constexpr float Arrived = 0.99f;

void IncomeResourceCollectorVisual::Init(IncomeGeneratorInstance& generator) {
    _generator = &generator;
    _prevConveyorProgression = -1;
    _automatedParticlePlayed = false;
    on(generator.OnManualCollected, &IncomeResourceCollectorVisual::TriggerDespawnParticle);
}

void IncomeResourceCollectorVisual::Update() {
    if (!_generator) return;
    const States state = _generator->GeneratorState();
    const float progression = Progression();
    if (collectionAnimator)
        collectionAnimator->setBool("Active", state != States::ManualCollectable && progression > 0);
    if (progression != _prevConveyorProgression) ShowBox(progression);
    if (state == States::Automated) {
        // The box has arrived when it is at the end of the belt, or when the next box has already started.
        // `_automatedParticlePlayed` keeps the effect from playing twice for the same box.
        const bool hasArrived = progression >= Arrived || progression < _prevConveyorProgression;
        if (hasArrived && !_automatedParticlePlayed) TriggerDespawnParticle();
        _automatedParticlePlayed = progression >= Arrived;
    }
    _prevConveyorProgression = progression;
}

float IncomeResourceCollectorVisual::Progression() const {
    if (!_generator->IsGeneratingIncome()) return 0;
    if (_generator->GeneratorState() == States::ManualCollectable) return 1;
    const float scale = _generator->Cycles.GetSecondsPerCycle() / _generator->Settings.SecondsPerIncomeCycle;
    const float ride = std::max(animationDuration * scale, std::numeric_limits<float>::min());
    const auto left = float(TicksToSeconds(_generator->Cycles.GetTimeTillNextPayout(_timeService->NowTicks()).Ticks));
    return clamp(1 - left / ride, 0.f, 1.f);
}

void IncomeResourceCollectorVisual::ShowBox(float progression) {
    if (!boxParent || !conveyorStartPoint || !conveyorEndPoint) return;
    boxParent->setPosition(lerp(conveyorStartPoint->position(), conveyorEndPoint->position(), progression));
}

void IncomeResourceCollectorVisual::TriggerDespawnParticle() {
    if (collectParticleTrigger) collectParticleTrigger->Play(true);
}
