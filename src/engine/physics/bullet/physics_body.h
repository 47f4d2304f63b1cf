#pragma once
#include <btBulletDynamicsCommon.h>

#include <memory>

#include "engine/physics/collider.h"

class RigidBody;

inline btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// What Bullet knows of one collider, which owns this body. With a RigidBody the body moves the object; without one it
// follows the object and pushes what is in the way.
struct PhysicsBody final : btRigidBody {
    static PhysicsBody& of(Collider& collider);  // made at the first need
    static PhysicsBody& of(const btCollisionObject* object) {
        return *static_cast<PhysicsBody*>(const_cast<btCollisionObject*>(object));
    }

    bool isTrigger() const { return collider._isTrigger; }
    bool needsSteps() const { return rigid || collider._meets.bits; }
    bool meets(const PhysicsBody& other) const { return collider._meets.meets(other.collider._layers); }
    float sphereRadius() const { return static_cast<const btSphereShape&>(*_shape).getRadius(); }

    // The way out of the shape, and how far a point lies outside of it; below 0 it is inside.
    struct Surface {
        btVector3 normal;
        float distance;
    };
    Surface surfaceNear(const btVector3& point) const;

    void reshape();       // the collider's measures have changed
    bool followObject();  // false if it is there already
    void moveObject();

    Collider& collider;
    const RigidBody* const rigid;
    unsigned number = 0;  // in the order of their coming, so that contacts are told in the same order in each run
    bool hasStepped = false;
    btVector3 beforeStep;  // its place

private:
    explicit PhysicsBody(Collider& collider);

    std::unique_ptr<btCollisionShape> _shape;
    std::optional<unsigned> _place;  // the version of the object's place where it stands
};
