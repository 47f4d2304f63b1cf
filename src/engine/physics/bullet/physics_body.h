#pragma once
#include <btBulletDynamicsCommon.h>

#include <memory>

#include "engine/physics/collider.h"

class RigidBody;

inline btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// Represents a collider in the world of Bullet, the physics library. The collider owns its body. With a RigidBody, the
// body moves the object. Without one, it is kinematic: it follows the object and pushes what is in the way.
struct PhysicsBody final : btRigidBody {
    static PhysicsBody& of(Collider& collider);  // returns the collider's body, which is created on first use
    static PhysicsBody& of(const btCollisionObject* object) {
        return *static_cast<PhysicsBody*>(const_cast<btCollisionObject*>(object));
    }

    bool isTrigger() const { return collider._isTrigger; }
    bool needsSteps() const { return rigid || collider._meets.bits; }
    bool meets(const PhysicsBody& other) const { return collider._meets.meets(other.collider._layers); }
    float sphereRadius() const { return static_cast<const btSphereShape&>(*_shape).getRadius(); }

    // The outward surface normal near a point, and the signed distance of the point from the surface: negative inside
    // the shape.
    struct Surface {
        btVector3 normal;
        float distance;
    };
    Surface surfaceNear(const btVector3& point) const;

    void reshape();       // updates the shape after the collider's dimensions have changed
    bool followObject();  // moves the body to its object; returns false if it is there already
    void moveObject();

    Collider& collider;
    const RigidBody* const rigid;
    unsigned number = 0;  // increases with each body added, so that contacts are reported in the same order in each run
    bool hasStepped = false;
    btVector3 beforeStep;  // the body's position before the most recent step

private:
    explicit PhysicsBody(Collider& collider);

    std::unique_ptr<btCollisionShape> _shape;
    std::optional<unsigned> _syncedVersion;  // the object's placeVersion() when the body was last synchronised
};
