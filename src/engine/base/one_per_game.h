#pragma once
#include <memory>

#include "engine/base/game.h"

// Returns the singleton of a class, one for each game. It is made when somebody first asks for it, and ends with the
// game:
//     Pointer& Pointer::current() { return onePerGame<Pointer>(); }
template <class T>
T& onePerGame() {
    static PerGame<std::shared_ptr<T>> held;
    std::shared_ptr<T>& object = held.get();
    if (!object) object = std::make_shared<T>();
    return *object;
}
