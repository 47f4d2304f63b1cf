#pragma once
#include <cstdint>
#include <vector>

#include "engine/physics/collider.h"

class btDispatcher;

// Remembers which colliders touched in the last step, and tells them what has changed.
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
