#include "minigames/jubbledrop/JDBall.h"

#include <algorithm>

#include "core/util/Random.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/scene/prefab.h"

CONTENT(JDBall, BASE(JDCollisionBase), _body)

static constexpr float stillSecondsBeforeNudge = 0.2f, nudgeImpulse = 3;

void JDBall::OnEnterCollide(JDBall& other) {
    OnExitCollide(other);
    _collidedBalls.push_back(&other);
}

void JDBall::OnExitCollide(JDBall& other) {
    std::erase_if(_collidedBalls, [&](const Ref<JDBall>& each) { return !each || each.get() == &other; });
}

void JDBall::Grow(float from, float to, float seconds) {
    object().setLocalScale({from, from, from});
    _fullSize = to;
    _growingSeconds = std::max(seconds, physicsStepSeconds);
}

void JDBall::Step() {
    if (_growingSeconds > 0) {
        const float size = lerp(Size(), _fullSize, std::min(1.f, physicsStepSeconds / _growingSeconds));
        object().setLocalScale({size, size, size});
        _growingSeconds -= physicsStepSeconds;
    }
    NudgeIfStill();
    for (Pending& each : _pending) each.seconds -= physicsStepSeconds;
    const auto isDue = [](const Pending& each) { return each.seconds <= 0; };
    for (auto due = std::ranges::find_if(_pending, isDue); due != _pending.end();
         due = std::ranges::find_if(_pending, isDue)) {
        const Callback<JDBall&> action = due->action;
        _pending.erase(due);
        action(*this);
    }
}

// Nudges a coin that has stood still for a while, so that no coin stays balanced on an edge. The time standing still
// adds up, even if the coin moves in between.
void JDBall::NudgeIfStill() {
    const Vec3 way = object().localPosition() - _lastKnownPosition;
    _lastKnownPosition = object().localPosition();
    if (dot(way, way) >= 1e-10f || (_inactiveTimer += physicsStepSeconds) < stillSecondsBeforeNudge) return;
    _inactiveTimer = 0;
    _body->addImpulse(Vec3{GameRandom->Range(-1.f, 1.f), float(GameRandom->Range(-1, 1)), 0} * nudgeImpulse);
}
