#pragma once
#include "engine/scene/scene.h"

struct PhysicsBody;

// Makes the physics simulation move its object, which must also have a Collider. The body never sleeps. However fast it
// is, it does not tunnel through a solid collider that has no RigidBody.
class RigidBody : public Component {
public:
    Vec3 velocity() const;
    void setVelocity(Vec3 velocity);
    void setAngularVelocity(Vec3 velocity);
    void addImpulse(Vec3 impulse);  // the velocity changes by impulse / mass

protected:
    float _mass = 1, _gravity = 9.81f;
    float _bounce = 0, _friction = 0.5f;  // a contact that involves a sphere uses the lower of the two bodies' values
    float _drag = 0;                      // the fraction of its velocity and spin that the body loses per second
    bool _planar = false;                 // whether the body keeps its z position and only rotates around z

private:
    friend struct PhysicsBody;
    friend class PhysicsWorld;
    PhysicsBody& body() const;
};

// Connects the rigid body of this object, or of its nearest ancestor that has one, to another body or to the world. The
// pivot is the position of this object when the two are connected.
class Hinge : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

    Ref<RigidBody> _to;  // the other body; if empty, the hinge joins the body to the world
    Vec3 _axis{0, 0, 1};

private:
    friend class PhysicsWorld;
};
