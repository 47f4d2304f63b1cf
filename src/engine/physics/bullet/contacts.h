#pragma once
#include <cstdint>
#include <vector>

#include "engine/physics/collider.h"

class btDispatcher;

// Stores which colliders touched in the most recent physics step, and raises their onEnter, onStay and onExit events.
class Contacts {
public:
    void report(btDispatcher& dispatcher);

private:
    struct Pair {
        uint64_t key;
        Ref<Collider> a, b;
    };
    void collect(btDispatcher& dispatcher);

    std::vector<Pair> _now, _before;  // sorted by their keys
};
