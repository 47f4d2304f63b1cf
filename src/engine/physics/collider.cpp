#include "engine/physics/collider.h"

#include "engine/physics/bullet/physics_world.h"

CONTENT(Collider, "shape", _shape, "center", _center, "size", _size, "radius", _radius, "height", _height, "layers",
        _layers, "meets", _meets, "isTrigger", _isTrigger)

Collider::~Collider() { delete _body; }
void Collider::OnEnable() { PhysicsWorld::current().add(PhysicsBody::of(*this)); }
void Collider::OnDisable() { PhysicsWorld::current().remove(*_body); }

void Collider::setSphere(Vec3 center, float radius) {
    _center = center;
    _radius = radius;
    if (_body) _body->reshape();
}

Bounds Collider::bounds() {
    PhysicsBody& body = PhysicsBody::of(*this);
    PhysicsWorld::current().follow(body);
    btVector3 low, high;
    body.getAabb(low, high);
    return {fromBullet(low), fromBullet(high)};
}

// Returns the nearest hit of a Bullet query as a RayHit, or an empty optional if nothing was hit. `length` is the
// length of the tested path.
template <class Nearest>
static std::optional<RayHit> hitOf(const Nearest& nearest, const btCollisionObject* object, float length) {
    if (!nearest.hasHit()) return {};
    return RayHit{&PhysicsBody::of(object).collider, fromBullet(nearest.m_hitPointWorld),
                  fromBullet(nearest.m_hitNormalWorld), length * nearest.m_closestHitFraction};
}

std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers) {
    const btVector3 from = toBullet(ray.origin), to = toBullet(ray.origin + normalized(ray.direction) * length);
    btCollisionWorld::ClosestRayResultCallback nearest(from, to);
    PhysicsWorld::current().ask(nearest, layers).rayTest(from, to, nearest);
    return hitOf(nearest, nearest.m_collisionObject, length);
}

std::optional<RayHit> castSphere(const Ray& ray, float radius, float length, LayerMask layers) {
    const btVector3 from = toBullet(ray.origin), to = toBullet(ray.origin + normalized(ray.direction) * length);
    if (from == to) return {};
    const btSphereShape sphere(radius);
    const btQuaternion upright = btQuaternion::getIdentity();
    btCollisionWorld::ClosestConvexResultCallback nearest(from, to);
    PhysicsWorld::current()
        .ask(nearest, layers)
        .convexSweepTest(&sphere, btTransform(upright, from), btTransform(upright, to), nearest);
    return hitOf(nearest, nearest.m_hitCollisionObject, length);
}

std::span<Collider*> overlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> room) {
    size_t count = 0;
    for (PhysicsBody* body : PhysicsWorld::current().bodies()) {
        if (count == room.size()) break;
        if (!body->collider.layers().meets(layers)) continue;
        PhysicsWorld::current().follow(*body);
        if (body->surfaceNear(toBullet(center)).distance <= radius) room[count++] = &body->collider;
    }
    return room.first(count);
}

Event<>& beforePhysicsStep() { return PhysicsWorld::current().beforeStep; }
