#include "level/boxes/BoxModel.h"

#include <cmath>
#include <numbers>

#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/BoxMessages.h"
#include "level/boxes/BoxSettings.h"
#include "presentation/effects/particles/ParticleTrigger.h"

CONTENT(BoxModel, rotationParent, artParent, ImpactParticle)

void BoxModel::Init(int id, RewardBoxTypes boxType) {
    _id = id;
    _boxType = boxType;
    _canBeTouchedByPlayer = true;
    ShowShadow(true);
}

void BoxModel::OnDisable() {
    _id = -1;
    _flight.stop();
    if (ImpactParticle) ImpactParticle->DestroyDynamicParticle();
}

WorldSpaceTouchableTypes BoxModel::TouchableType() const {
    if (_boxType == RewardBoxTypes::TimerBox) return WorldSpaceTouchableTypes::TimerBox;
    return _boxType == RewardBoxTypes::BonusBox ? WorldSpaceTouchableTypes::BonusBox
                                                : WorldSpaceTouchableTypes::RegularBox;
}

void BoxModel::OnTouchUp(const Ray&) { publish(BoxTappedEvent{_id}); }

// Turns the box towards its cell, so that it rolls forwards. The art is rotated back, so that it keeps facing the
// player.
void BoxModel::FlyFrom(Vec3 launcher, const BoxSpawningTweenSettings& flight) {
    if (!artParent || !rotationParent) return;
    const Vec3 target = object().position(), start = launcher + flight.HitLauncherOffset;
    const Vec3 top = start + Vec3{0, flight.MoveUpFromLauncherHeight, 0};
    const float heading = std::atan2(target.x - start.x, target.z - start.z) * 180 / std::numbers::pi_v<float>;
    ShowShadow(false);
    publish(TriggerSpawnerAnimationEvent{.Reset = true});
    object().setPosition(start);
    object().setLocalRotation(Quat::fromEuler({0, heading, 0}));
    artParent->setLocalRotation(Quat::fromEuler({0, -heading, 0}));

    const auto move = [this](Vec3 place) { object().setPosition(place); };
    const auto roll = [this](float angle) { rotationParent->setLocalRotation(Quat::fromEuler({angle, 0, 0})); };
    _flight =
        MotionSequence(*this)
            .pause(flight.LaunchDelay)
            .add(tween(*this, {flight.MoveUpFromLauncherDuration, Ease::InSine}, start, top, move))
            .add(tween(*this, {flight.RotateFromLauncherDuration, flight.TweenFromLauncherEase}, 0.f, 360.f, roll))
            .with(jump(*this, object(), target, flight.TweenFromLauncherJumpHeight,
                       {flight.TweenFromLauncherDuration, Ease::OutSine}))
            .then([this] { Land(); });
    publish(TriggerSpawnerAnimationEvent{.Reset = false});
}

void BoxModel::PutAt(Vec3 place) {
    _flight.stop();
    object().setPosition(place);
    Land();
}

void BoxModel::Land() {
    object().setLocalRotation({});
    if (rotationParent) rotationParent->setLocalRotation({});
    if (artParent) artParent->setLocalRotation({});
    if (ImpactParticle) ImpactParticle->Play(true);
    if (auto* animator = GetReference<Animator>()) animator->setTrigger("Land");
    ShowShadow(true);
}

void BoxModel::ShowShadow(bool shown) {
    if (auto* model = GetReference<ModelView>()) model->setShadows(shown, shown);
}
