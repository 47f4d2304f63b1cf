#pragma once
#include <btBulletDynamicsCommon.h>

#include <memory>

#include "engine/physics/collider.h"

class RigidBody;

inline btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// Stands for a collider in Bullet's world. The collider owns its body. With a RigidBody, the body moves the object;
// without one, it follows the object and pushes what is in the way.
struct PhysicsBody final : btRigidBody {
    static PhysicsBody& of(Collider& collider);  // returns the collider's body, which is made when first needed
    static PhysicsBody& of(const btCollisionObject* object) {
        return *static_cast<PhysicsBody*>(const_cast<btCollisionObject*>(object));
    }

    bool isTrigger() const { return collider._isTrigger; }
    bool needsSteps() const { return rigid || collider._meets.bits; }
    bool meets(const PhysicsBody& other) const { return collider._meets.meets(other.collider._layers); }
    float sphereRadius() const { return static_cast<const btSphereShape&>(*_shape).getRadius(); }

    // The direction that leads out of the shape, and the distance of a point from its surface, which is negative inside
    // the shape.
    struct Surface {
        btVector3 normal;
        float distance;
    };
    Surface surfaceNear(const btVector3& point) const;

    void reshape();       // called when the collider's measures have changed
    bool followObject();  // moves the body to its object; returns false if it is there already
    void moveObject();

    Collider& collider;
    const RigidBody* const rigid;
    unsigned number = 0;  // grows with each added body, so that each run tells contacts in the same order
    bool hasStepped = false;
    btVector3 beforeStep;  // the place of the body before the last step

private:
    explicit PhysicsBody(Collider& collider);

    std::unique_ptr<btCollisionShape> _shape;
    std::optional<unsigned> _place;  // the version of the object's place where the body stands
};
