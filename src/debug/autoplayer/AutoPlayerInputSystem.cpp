#include "debug/autoplayer/AutoPlayerInputSystem.h"

#include <utility>

#include "engine/animation/animator.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"

CONTENT(AutoPlayerInputSystemHand, _animator, _scale)

static constexpr float FingerSpeed = 150;  // pixels per second, on a screen of 1080 x 1920

void AutoPlayerInputSystemHand::TriggerHandGesture(HandGesture gesture) {
    SceneObject& mitten = _animator->object();
    mitten.setActive(gesture != HandGesture::None);
    if (gesture == HandGesture::None) return;
    mitten.setLocalScale({_scale, _scale, _scale});
    _animator->setInt("HandAnimIndex", int(gesture));
}

void AutoPlayerInputSystemHand::SetHandPosition(Vec2 position) {
    _animator->object().setPosition({position.x, position.y, 0});
}

AutoPlayerInputSystem::AutoPlayerInputSystem() {
    // Create the Pointer first, if it does not exist yet: at the end of each frame, it must clear the old touches
    // before TellPointer adds new ones.
    Pointer::current();
    on(Game::current().phase(Phase::End), &AutoPlayerInputSystem::TellPointer);
}

void AutoPlayerInputSystem::TellPointer() {
    Pointer& pointer = Pointer::current();
    if (const std::optional<Vec2> at = std::exchange(_pressAt, {})) {
        pointer.press(*at);
        _holdsPointer = true;
    } else if (_holdsPointer) {
        pointer.move(_handPosition);
        if (!_isDown) pointer.release();
        _holdsPointer = _isDown;
    }
}

AutoPlayerInputSystemHand& AutoPlayerInputSystem::Hand() {
    if (!_hand) _hand = spawn("debug/AutoPlayerHand", *_scope).get<AutoPlayerInputSystemHand>();
    return *_hand;
}

Vec2 AutoPlayerInputSystem::MidScreenPosition() { return Screen::current().size() / 2; }

void AutoPlayerInputSystem::SetHandAtPosition(Vec2 position) {
    _handPosition = position;
    Hand().SetHandPosition(position);
}

void AutoPlayerInputSystem::TapAtPosition(Vec2 position) {
    SetHandAtPosition(position);
    Hand().TriggerHandGesture(HandGesture::Tap);
    _pressAt = position;
    _isDown = true;
}

void AutoPlayerInputSystem::ReleaseAtPosition(Vec2 position) {
    SetHandAtPosition(position);
    Hand().TriggerHandGesture(HandGesture::TapFadeOut);
    _isDown = false;
}

void AutoPlayerInputSystem::Withdraw() {
    ++_moves;
    _isDown = false;
    if (_hand) _hand->TriggerHandGesture(HandGesture::None);
}

Task<bool> AutoPlayerInputSystem::MoveHandToPositionOverTime(Vec2 target) {
    const int move = ++_moves;
    const Vec2 start = _handPosition, way = target - start, screen = Screen::current().size();
    const float duration = (1920 / screen.y + 1080 / screen.x) / 2 * length(way) / FingerSpeed;
    Hand().TriggerHandGesture(HandGesture::SwipeNoFade);
    for (float spent = 0; spent <= duration; spent += float(Game::current().frameTime())) {
        SetHandAtPosition(duration > 0 ? start + way * (spent / duration) : start);
        co_await nextFrame();
        if (move != _moves) co_return false;
    }
    SetHandAtPosition(target);
    co_return true;
}

Task<> AutoPlayerInputSystem::MoveHandToPositionOverTimeAndClick(Vec2 target) {
    if (co_await MoveHandToPositionOverTime(target)) TapAtPosition(target);
}

Task<> AutoPlayerInputSystem::MoveHandToPositionOverTimeAndRelease(Vec2 target) {
    if (co_await MoveHandToPositionOverTime(target)) ReleaseAtPosition(target);
}
