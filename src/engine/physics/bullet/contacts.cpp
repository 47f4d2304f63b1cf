#include "engine/physics/bullet/contacts.h"

#include <algorithm>

#include "engine/physics/bullet/physics_body.h"
#include "engine/physics/bullet/sphere_contact.h"

void Contacts::collect(btDispatcher& dispatcher) {
    _before.swap(_now);
    _now.clear();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        bool touches = false;
        for (int point = 0; point < manifold.getNumContacts(); ++point)
            touches |= manifold.getContactPoint(point).getDistance() <= touchingGap;
        if (!touches) continue;
        const PhysicsBody *a = &PhysicsBody::of(manifold.getBody0()), *b = &PhysicsBody::of(manifold.getBody1());
        if (a->number > b->number) std::swap(a, b);
        _now.push_back({uint64_t(a->number) << 32 | b->number, &a->collider, &b->collider});
    }
    std::ranges::sort(_now, {}, &Pair::key);
}

// Listeners may destroy or disable any collider, so each pair is checked again before each call.
void Contacts::report(btDispatcher& dispatcher) {
    collect(dispatcher);
    const auto has = [](const std::vector<Pair>& pairs, const Pair& pair) {
        return std::ranges::binary_search(pairs, pair.key, {}, &Pair::key);
    };
    for (const Pair& pair : _before) {
        if (has(_now, pair)) continue;
        if (pair.a && pair.b) pair.a->onExit(*pair.b);
        if (pair.a && pair.b) pair.b->onExit(*pair.a);
    }
    for (const Pair& pair : _now) {
        const auto tell = [&pair](Event<Collider&> Collider::* event) {
            const auto areThere = [&pair] { return pair.a && pair.b && pair.a->running() && pair.b->running(); };
            if (areThere()) (*pair.a.*event)(*pair.b);
            if (areThere()) (*pair.b.*event)(*pair.a);
        };
        if (!has(_before, pair)) tell(&Collider::onEnter);
        tell(&Collider::onStay);
    }
}
