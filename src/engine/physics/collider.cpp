#include "engine/physics/collider.h"

#include <btBulletCollisionCommon.h>

#include <memory>

CONTENT(Collider, "shape", _shape, "center", _center, "size", _size, "radius", _radius, "height", _height, "layers",
        _layers)

static btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
static Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

struct Collider::Body : btCollisionObject {
    std::unique_ptr<btCollisionShape> shape;
};

// All enabled colliders of a game. They are brought to their objects' places when somebody asks.
class Physics {
public:
    static Physics& current() {
        static PerGame<std::shared_ptr<Physics>> physics;
        if (!*physics) physics = std::make_shared<Physics>();
        return **physics;
    }

    void add(Collider& collider) {
        if (!collider._body) collider._body = makeBody(collider);
        place(collider);
        _world.addCollisionObject(collider._body, int(collider._layers.bits), -1);
        _colliders.push_back(&collider);
    }

    void remove(Collider& collider) {
        _world.removeCollisionObject(collider._body);
        std::erase(_colliders, &collider);
    }

    std::optional<RayHit> cast(const Ray& ray, float length, LayerMask layers) {
        for (Collider* collider : _colliders) {
            if (collider->_place == collider->object().placeVersion()) continue;
            place(*collider);
            _world.updateSingleAabb(collider->_body);
        }
        const btVector3 from = toBullet(ray.origin), to = toBullet(ray.origin + normalized(ray.direction) * length);
        btCollisionWorld::ClosestRayResultCallback nearest(from, to);
        nearest.m_collisionFilterGroup = -1;
        nearest.m_collisionFilterMask = int(layers.bits);
        _world.rayTest(from, to, nearest);
        if (!nearest.hasHit()) return {};
        return RayHit{static_cast<Collider*>(nearest.m_collisionObject->getUserPointer()),
                      fromBullet(nearest.m_hitPointWorld), fromBullet(nearest.m_hitNormalWorld),
                      length * nearest.m_closestHitFraction};
    }

private:
    static Collider::Body* makeBody(Collider& collider) {
        auto* body = new Collider::Body;
        const float radius = collider._radius, height = collider._height;
        switch (collider._shape) {
            case ColliderShape::Box: body->shape = std::make_unique<btBoxShape>(toBullet(collider._size / 2)); break;
            case ColliderShape::Sphere: body->shape = std::make_unique<btSphereShape>(radius); break;
            case ColliderShape::Capsule:
                body->shape = std::make_unique<btCapsuleShape>(radius, height > 2 * radius ? height - 2 * radius : 0);
                break;
        }
        body->setCollisionShape(body->shape.get());
        body->setUserPointer(&collider);
        return body;
    }

    static void place(Collider& collider) {
        const SceneObject& object = collider.object();
        const Matrix& place = object.toWorld();
        const Quat rotation = object.rotation();
        // A shape without any size would be no shape.
        const auto size = [](Vec3 side) { return btScalar(length(side) > 1e-4f ? length(side) : 1e-4f); };
        collider._body->shape->setLocalScaling({size(place.x), size(place.y), size(place.z)});
        collider._body->setWorldTransform(btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w),
                                                      toBullet(place.point(collider._center))));
        collider._place = object.placeVersion();
    }

    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btCollisionWorld _world{&_dispatcher, &_broadphase, &_configuration};
    std::vector<Collider*> _colliders;
};

Collider::~Collider() { delete _body; }
void Collider::OnEnable() { Physics::current().add(*this); }
void Collider::OnDisable() { Physics::current().remove(*this); }

std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers) {
    return Physics::current().cast(ray, length, layers);
}
