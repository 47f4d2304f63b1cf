#include "engine/physics/rigid_body.h"

#include "engine/base/error.h"
#include "engine/physics/bullet/physics_world.h"
#include "engine/scene/prefab.h"

CONTENT(RigidBody, "mass", _mass, "gravity", _gravity, "bounce", _bounce, "friction", _friction, "drag", _drag,
        "planar", _planar)
CONTENT(Hinge, "to", _to, "axis", _axis)

PhysicsBody& RigidBody::body() const {
    auto* collider = object().get<Collider>();
    if (!collider) throw Error("{}: a RigidBody needs a Collider", object().path());
    return PhysicsBody::of(*collider);
}

Vec3 RigidBody::velocity() const { return fromBullet(body().getLinearVelocity()); }
void RigidBody::addImpulse(Vec3 impulse) { body().applyCentralImpulse(toBullet(impulse)); }

void RigidBody::setVelocity(Vec3 velocity) { body().setLinearVelocity(toBullet(velocity) * body().getLinearFactor()); }

void RigidBody::setAngularVelocity(Vec3 velocity) {
    body().setAngularVelocity(toBullet(velocity) * body().getAngularFactor());
}

void Hinge::OnEnable() { PhysicsWorld::current().add(*this); }
void Hinge::OnDisable() { PhysicsWorld::current().remove(*this); }
