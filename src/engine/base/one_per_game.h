#pragma once
#include <memory>

#include "engine/base/game.h"

// Returns the singleton of class T. Each Game has its own, which is created on first use and released when the Game
// ends:
//     Pointer& Pointer::current() { return onePerGame<Pointer>(); }
template <class T>
T& onePerGame() {
    static PerGame<std::shared_ptr<T>> held;
    std::shared_ptr<T>& object = held.get();
    if (!object) object = std::make_shared<T>();
    return *object;
}
