#include "engine/input/pointer.h"

#include <memory>

#include "engine/base/game.h"

Pointer::Pointer() { on(Game::current().phase(Phase::End), &Pointer::forget); }

Pointer& Pointer::current() {
    static PerGame<std::shared_ptr<Pointer>> pointer;
    if (!pointer.get()) pointer = std::make_shared<Pointer>();
    return *pointer.get();
}

void Pointer::press(Vec2 at) {
    _position = at;
    _pressed = _held = true;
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
