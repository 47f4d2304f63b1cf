#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/animation/motions.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"

CONTENT(RevUvoduzuPlayer, BASE(RevUvoduzuUnitRenderer), vizeDozidTransform, deathEffectSystem,
        evilWumbleDeathEffectSystem, gateEnterEffectSystem, chestHitEffectSystem, playerMovementSmokeSystem,
        movementBlockerMask, obstacleKillDistance, crowdCountSpeed, crowdCountMinSpeed, xMovementRange, xUnitRange,
        moveSpeed, fightMovementSpeed, laneMoveSpeed, laneMoveMultiplier, speedChangeCurve, speedChangeDuration,
        movePfxFrequency, unitChestAnimDelay, unitChestAnimDuration, unitChestAnimHeight, unitChestAnimHeightCurve,
        endDelay, chestCameraFov)

static constexpr float wallDistance = 0.5f, wallProbeRadius = 0.4f;
// Units beyond the edge of the lane are drawn at this fraction of their distance from the edge.
static constexpr float spillShare = 0.3f;

void RevUvoduzuPlayer::Awake() {
    RevUvoduzuUnitRenderer::Awake();
    AddNewUnits(1, false);
    on(groupCollider->onStay, [this](Collider& other) {
        if (auto* obstacle = other.object().get<RevUvoduzuObstacle>()) HitObstacle(*obstacle, other);
    });
}

void RevUvoduzuPlayer::Setup(RevUvoduzuMinigameManager& manager) {
    _manager = &manager;
    laneCenterX = object().position().x;
}

void RevUvoduzuPlayer::Update() {
    const Pointer& finger = Pointer::current();
    if (finger.pressed() || !finger.held()) _grip.reset();
    if (!_manager || !_manager->GameStarted() || IsMovementPaused()) return;
    const auto seconds = float(Game::current().frameTime());
    const Vec3 next = PushedOutOfWalls(object().position() + Vec3{0, 0, moveSpeed * seconds});
    object().setPosition(finger.held() ? Steered(next, seconds) : next);
    RaiseSmoke(seconds);
}

Vec3 RevUvoduzuPlayer::PushedOutOfWalls(Vec3 place) const {
    Collider* room[8];
    for (Collider* wall : overlapSphere(place, wallDistance, movementBlockerMask, room)) {
        const Bounds bounds = wall->bounds();
        place.x = place.x > bounds.center().x ? bounds.high.x + wallDistance : bounds.low.x - wallDistance;
    }
    return place;
}

// Returns `place`, moved sideways with the finger. Steering begins with the first call after the press, because the
// finger may go down during the countdown or a fight.
Vec3 RevUvoduzuPlayer::Steered(Vec3 place, float seconds) {
    // Use the interface's width. Across the whole of a wide window, the finger would have to travel too far.
    const Rect middle = Screen::current().area();
    const float finger = (Pointer::current().position().x - middle.center().x) / middle.width * 2;
    if (!_grip) {
        _grip = Grip{finger, (place.x - laneCenterX) / xMovementRange};
        return place;
    }
    _manager->ResetFTUETimer();
    const float lane = clamp(_grip->Lane + (finger - _grip->Finger) * laneMoveMultiplier, -1.f, 1.f);
    float step = (laneCenterX + lane * xMovementRange - place.x) * std::min(1.f, laneMoveSpeed * seconds);
    const float side = std::copysign(1.f, step);
    if (const auto wall = castSphere({place, {side, 0, 0}}, wallProbeRadius, std::abs(step) + 1, movementBlockerMask)) {
        const float room = wall->point.x - side * wallDistance - place.x;
        if (room * side < step * side) step = room;
    }
    return place + Vec3{step, 0, 0};
}

void RevUvoduzuPlayer::RaiseSmoke(float seconds) {
    const float before = pfxTimer * movePfxFrequency, now = (pfxTimer += seconds) * movePfxFrequency;
    for (int unit = 0; unit < Formation().Placed(); ++unit) {
        if (int(now + RandomValue(unit)) == int(before + RandomValue(unit)) || IsHemmedIn(unit)) continue;
        Vec3 place = GetUnitWorldPosition(unit);
        AdjustPosition(unit, place);  // otherwise, units at the edge of the road would kick up dust in the river
        playerMovementSmokeSystem->burstAt(place);
    }
}

void RevUvoduzuPlayer::ApplyUnitOperator(Operator op, int value, bool isGate) {
    const int change = CrowdSizeAfter(UnitCount(), op, value) - UnitCount();
    gateEnterEffectSystem->burstAt(object().position());
    punchScale(*this, *_counter, {.by = {0.35f, 0.35f, 0.35f}, .seconds = 0.3});
    if (RevUvoduzuGate::IsGoodOperator(op)) {
        if (isGate) publish(MCCorrectGateSFXEvent());
        AddNewUnits(change, true);
    } else {
        if (isGate) publish(MCWrongGateSFXEvent());
        RemoveFurthestUnits(-change);
    }
}

// The obstacle kills the nearest unit if it is close enough. The leader (unit 0) dies last.
void RevUvoduzuPlayer::HitObstacle(RevUvoduzuObstacle& obstacle, const Collider& volume) {
    const Vec3 place = obstacle.object().position();
    const int unit = Formation().Nearest(place - object().position(), false, UnitCount() > 1 ? 1 : 0);
    if (unit == CrowdFormation::None ||
        length(GetUnitWorldPosition(unit) - place) > obstacleKillDistance + volume.radius())
        return;
    deathEffectSystem->burstAt(GetUnitWorldPosition(unit));
    RemoveSpecificUnit(unit);
    obstacle.TakeUnit();
}

void RevUvoduzuPlayer::FurthestUnitRemoved(int unit) { deathEffectSystem->burstAt(GetUnitWorldPosition(unit)); }

void RevUvoduzuPlayer::OnDeath() {
    _state = State::Over;
    if (_manager) _manager->TriggerDeath();
}

bool RevUvoduzuPlayer::AdjustPosition(int unit, Vec3& place) const {
    const float aside = place.x - laneCenterX, beyond = std::abs(aside) - xMovementRange;
    if (beyond > 0) place.x = laneCenterX + std::copysign(xMovementRange + beyond * spillShare, aside);
    return unit != 0 || !HasLeader();
}

float RevUvoduzuPlayer::LerpMinSpeed(float start, float end, float t, float minDistance) {
    const float value = lerp(start, end, clamp(t, 0.f, 1.f));
    if (std::nearbyint(value) == std::nearbyint(end)) return end;
    return std::abs(start - value) < minDistance ? lerp(start, end, std::min(1.f, minDistance)) : value;
}

int RevUvoduzuPlayer::CountToShow() {
    const auto seconds = float(Game::current().frameTime());
    _displayedWumbleCount = LerpMinSpeed(_displayedWumbleCount, float(UnitCount()), crowdCountSpeed * seconds,
                                         crowdCountMinSpeed * seconds);
    return int(std::nearbyint(_displayedWumbleCount));
}

void RevUvoduzuPlayer::LateUpdate() {
    RevUvoduzuUnitRenderer::LateUpdate();
    vizeDozidTransform->setActive(HasLeader());
    if (HasLeader()) vizeDozidTransform->setPosition(GetUnitWorldPosition(0));
}
