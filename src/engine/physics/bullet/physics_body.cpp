#include "engine/physics/bullet/physics_body.h"

#include <algorithm>

#include "engine/physics/rigid_body.h"

PhysicsBody& PhysicsBody::of(Collider& collider) {
    if (!collider._body) collider._body = new PhysicsBody(collider);
    return *collider._body;
}

PhysicsBody::PhysicsBody(Collider& collider)
    : btRigidBody(0, nullptr, nullptr), collider(collider), rigid(collider.object().get<RigidBody>()) {
    reshape();
    followObject();
    setCollisionFlags((rigid ? 0 : CF_KINEMATIC_OBJECT) | (isTrigger() ? CF_NO_CONTACT_RESPONSE : 0));
    forceActivationState(DISABLE_DEACTIVATION);
    setRestitution(rigid ? rigid->_bounce : 1);
    setFriction(rigid ? rigid->_friction : 1);
    if (!rigid) return;
    if (rigid->_planar) {
        setLinearFactor({1, 1, 0});
        setAngularFactor({0, 0, 1});
    }
    setFlags(BT_DISABLE_WORLD_GRAVITY);
    setGravity({0, -rigid->_gravity, 0});
    setDamping(rigid->_drag, rigid->_drag);
}

void PhysicsBody::reshape() {
    const float radius = collider._radius;
    _syncedVersion.reset();
    if (_shape && collider._shape == ColliderShape::Sphere)
        return static_cast<btSphereShape&>(*_shape).setUnscaledRadius(radius);
    switch (collider._shape) {
        case ColliderShape::Box: _shape = std::make_unique<btBoxShape>(toBullet(collider._size / 2)); break;
        case ColliderShape::Sphere: _shape = std::make_unique<btSphereShape>(radius); break;
        case ColliderShape::Capsule:
            _shape = std::make_unique<btCapsuleShape>(radius, std::max(0.f, collider._height - 2 * radius));
            break;
    }
    setCollisionShape(_shape.get());
}

bool PhysicsBody::followObject() {
    const SceneObject& object = collider.object();
    if (_syncedVersion == object.placeVersion()) return false;
    _syncedVersion = object.placeVersion();
    const Matrix& place = object.toWorld();
    const Quat rotation = object.rotation();
    // An object may be scaled to 0, but its shape must keep some size.
    const auto size = [](Vec3 side) { return std::max(::length(side), 1e-4f); };
    _shape->setLocalScaling({size(place.x), size(place.y), size(place.z)});
    setWorldTransform(btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w),
                                  toBullet(place.point(collider._center))));
    if (rigid) {
        btVector3 inertia;
        _shape->calculateLocalInertia(rigid->_mass, inertia);
        setMassProps(rigid->_mass, inertia);
        updateInertiaTensor();
    }
    return true;
}

void PhysicsBody::moveObject() {
    SceneObject& object = collider.object();
    const btQuaternion rotation = getOrientation();
    const btVector3 center = getWorldTransform().getBasis() * (toBullet(collider._center) * _shape->getLocalScaling());
    object.setRotation({rotation.x(), rotation.y(), rotation.z(), rotation.w()});
    object.setPosition(fromBullet(getCenterOfMassPosition() - center));
    _syncedVersion = object.placeVersion();
}

PhysicsBody::Surface PhysicsBody::surfaceNear(const btVector3& point) const {
    // Each shape consists of all points within `radius` of its core, which is a box, a line or a point.
    btVector3 core(0, 0, 0);
    float radius = 0;
    switch (collider._shape) {
        case ColliderShape::Box: core = static_cast<const btBoxShape&>(*_shape).getHalfExtentsWithMargin(); break;
        case ColliderShape::Sphere: radius = sphereRadius(); break;
        case ColliderShape::Capsule:
            core.setY(static_cast<const btCapsuleShape&>(*_shape).getHalfHeight());
            radius = static_cast<const btCapsuleShape&>(*_shape).getRadius();
            break;
    }
    const btTransform& place = getWorldTransform();
    const btVector3 local = place.invXform(point);
    btVector3 nearest = local;
    nearest.setMin(core);
    nearest.setMax(-core);
    if (const float outside = local.distance(nearest); outside > 1e-6f)
        return {place.getBasis() * ((local - nearest) / outside), outside - radius};

    const btVector3 depth = core - local.absolute();
    const int axis = radius > 0 ? 0 : depth.minAxis();
    return {place.getBasis().getColumn(axis) * (local[axis] < 0 ? -1 : 1), -depth[axis] - radius};
}
