#pragma once
#include "engine/scene/scene.h"

struct PhysicsBody;

// Lets the physics move its object, which must also have a Collider. The body never sleeps. However fast it is, it does
// not pass through a solid collider that has no RigidBody.
class RigidBody : public Component {
public:
    Vec3 velocity() const;
    void setVelocity(Vec3 velocity);
    void setAngularVelocity(Vec3 velocity);
    void addImpulse(Vec3 impulse);  // the velocity changes by impulse / mass

protected:
    float _mass = 1, _gravity = 9.81f;
    float _bounce = 0, _friction = 0.5f;  // where a sphere touches another body, the lower values count
    float _drag = 0;                      // the share of its speed and spin that the body loses in a second
    bool _planar = false;                 // whether the body keeps its z, and turns only around z

private:
    friend struct PhysicsBody;
    friend class PhysicsWorld;
    PhysicsBody& body() const;
};

// Joins the rigid body of this object, or the nearest one above it, to another body or to the world. The two turn
// around the place where this object stands when they are joined.
class Hinge : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

    Ref<RigidBody> _to;  // the other body; if empty, the hinge joins the body to the world
    Vec3 _axis{0, 0, 1};

private:
    friend class PhysicsWorld;
};
