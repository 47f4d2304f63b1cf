#include "engine/input/pointer.h"

#include <memory>

#include "engine/base/game.h"

static constexpr float placeSize = 50;  // pixels, as a finger that taps on strays a little
static constexpr double longestPause = 3;

Pointer::Pointer() { on(Game::current().phase(Phase::End), &Pointer::forget); }

Pointer& Pointer::current() {
    static PerGame<std::shared_ptr<Pointer>> pointer;
    if (!pointer.get()) pointer = std::make_shared<Pointer>();
    return *pointer.get();
}

void Pointer::press(Vec2 at) {
    const double now = Game::current().realTime();
    const bool isAgain = now - _pressedTime < longestPause && length(at - _pressedAt) < placeSize;
    _pressesInPlace = isAgain ? _pressesInPlace + 1 : 1;
    _pressedTime = now;
    _position = _pressedAt = at;
    _pressed = _held = true;
}

bool Pointer::isBusy() const { return _held || Game::current().realTime() - _pressedTime < pause; }

void Pointer::pressAgain() {
    _position = _pressedAt;
    _pressed = true;
    _released = !_held;
}

void Pointer::release() {
    _released = _held;
    _held = false;
}

void Pointer::forget() {
    _pressed = _released = false;
    _wheel = 0;
    _typed.clear();
    _keys.clear();
}
