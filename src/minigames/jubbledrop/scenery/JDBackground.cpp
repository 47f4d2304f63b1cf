#include "minigames/jubbledrop/scenery/JDBackground.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/canvas/screen.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(JDBackground, _camera, MineCartParent, MineCartForwardRotation, CoinSpawnPos, MineCartMin, MineCartMax,
        _cartModel, RemainingBallsText, CartAnimator, CardWumbleAnimator, BackgroundWumbles, CoinSplash)

static constexpr float pouringTilt = -10, pouringTiltSeconds = 0.3f, rollingTilt = 20, rollingTiltSeconds = 0.2f;
static constexpr float wheelClipSecondsPerUnit = 0.22f;

void JDBackground::Awake() {
    _shownHalfHeight = _camera->halfHeight;
    on(Screen::current().onResized, &JDBackground::FitCamera);
    FitCamera();
    run(Greet());
}

// Keeps the bottom edge of the view in place, so a tall window shows more sky.
void JDBackground::FitCamera() {
    const float before = std::exchange(_shownHalfHeight, _camera->shownHalfHeight());
    SceneObject& camera = _camera->object();
    camera.setPosition(camera.position() + camera.rotation() * Vec3{0, _shownHalfHeight - before, 0});
}

Task<> JDBackground::Greet() {
    co_await seconds(0.2);
    CardWumbleAnimator->setTrigger("CoinDropCart");
    for (const Ref<Animator>& wumble : BackgroundWumbles) wumble->setTrigger("CoinDropBackground");
}

float JDBackground::CartPlaceUnder(Vec2 screenPoint) const {
    return clamp(_camera->ray(screenPoint).origin.x, MineCartMin->position().x, MineCartMax->position().x);
}

Vec2 JDBackground::ToScreen(Vec3 place) const { return _camera->toScreen(place); }

void JDBackground::ShowCart(float x, float wayToGo, bool isPouring) {
    const Vec3 place = MineCartParent->position();
    MineCartParent->setPosition({x, place.y, place.z});
    _cartModel->setShape("drop_cart_roll", (x - MineCartMin->position().x) * wheelClipSecondsPerUnit);

    const bool isRolling = wayToGo != 0;
    const Vec3 tilt =
        isRolling ? Vec3{0, 0, -std::copysign(rollingTilt, wayToGo)} : Vec3{isPouring * pouringTilt, 0, 0};
    const float turns = 3 * float(Game::current().frameTime()) / (isRolling ? rollingTiltSeconds : pouringTiltSeconds);
    MineCartForwardRotation->setLocalRotation(
        slerp(MineCartForwardRotation->localRotation(), Quat::fromEuler(tilt), 1 - std::exp(-turns)));
}

void JDBackground::ShowRemainingBalls(int count) {
    RemainingBallsText->SetTextDirectly(format("{}", count));
    _fullLoad = std::max(_fullLoad, count);
    _cartModel->setShape("drop_cart_load", 1 - float(count) / float(std::max(_fullLoad, 1)));
}

void JDBackground::DropCoin() {
    CardWumbleAnimator->setTrigger("CoinDropTrigger");
    CartAnimator->setTrigger("Drop");
}

void JDBackground::TriggerCoinClaim(Vec3 position, Vec3 direction) {
    SceneObject& splash = CoinSplash->object();
    splash.setRotation(Quat::lookAt({0, 0, 1}, {-direction.x, std::abs(direction.y) + 1, 0}));
    CoinSplash->burstAt({position.x, splash.position().y, splash.position().z});  // always on the honey's surface
}
