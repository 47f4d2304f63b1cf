#include "level/workers/WorkerModelBase.h"

#include "core/util/Random.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactoryBase.h"
#include "presentation/effects/particles/ParticleTrigger.h"

using Parameters = WorkerAnimationParameters;

NameHash WorkerModelBase::NormalLevelUpAnimId() const { return Parameters::MERGE; }
NameHash WorkerModelBase::DragBoolAnimParamId() const { return Parameters::DRAGGING; }

void WorkerModelBase::OnDragStarted() {
    KillParticles();
    _shownWork.reset();
}

void WorkerModelBase::KillParticles() {
    for (const auto& effect : {eatingParticle, nonObstacleEatingParticle, sleepingParticle}) {
        if (effect) effect->Stop();
    }
}

void WorkerModelBase::UpdateWorkAnim(GridVector facingDirection, std::optional<GridVector> target) {
    const Work work{facingDirection, target};
    if (_shownWork == work) return;
    _shownWork = work;
    if (target) {
        FaceArt(facingDirection.ToVec3XZ());
        if (sleepingParticle) sleepingParticle->Stop();
    } else {
        FaceCamera();
        KillParticles();
    }
    _animator.SetBoolAnimation(Parameters::HITTING, target.has_value());
    SetObstacleTargeted(target);
}

void WorkerModelBase::TriggerCelebration() {
    FaceCamera();
    if (sleepingParticle) sleepingParticle->Stop();
    static constexpr NameHash celebrations[] = {"Celebrate 1", "Celebrate 2", "Celebrate 3"};
    const int chosen = LooksRandom->NextInt(3);
    _animator.PlayAnimationAtTime(celebrations[chosen], LooksRandom->NextFloat());
    _animator.SetIntAnimation(Parameters::CELEBRATION, chosen);
}

void WorkerModelBase::ResetCelebration() { _animator.SetIntAnimation(Parameters::CELEBRATION, -1); }

void WorkerModelBase::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (event.name == "Bite") Bite();
    if (event.name == "Snore" && sleepingParticle) sleepingParticle->Play();
}

bool WorkerModelBase::Bite() {
    if (!_lastObstacleHitPos) return false;
    const GridVector target = *_lastObstacleHitPos;
    publish(ObstacleOnHitEvent{.ObstaclePosId = target});
    KillParticles();
    const auto cells = _targetInfoProvider->TryGetObstacleGroupCount(target);
    if (!cells) return false;
    if (_targetInfoProvider->ShouldAlwaysCritOnHit(target) && critParticle) critParticle->Play();
    if (*cells >= 2) {
        if (nonObstacleEatingParticle) nonObstacleEatingParticle->Play();
        return false;
    }
    const bool isCritical = LooksRandom->NextFloat() <= float(WorkerFactory().GetWorkerCritChanceMultiplier());
    if (isCritical && critParticle) critParticle->Play();
    if (eatingParticle) eatingParticle->Play();
    return isCritical;
}

void WorkerModelBase::HideDrop() {
    MovableMarkerModelBase::HideDrop();
    _shownWork.reset();
}
