#pragma once
#include <span>

#include "engine/physics/layers.h"
#include "engine/scene/scene.h"

ENUM(ColliderShape, Box, Sphere, Capsule)

struct Bounds {
    Vec3 low, high;
    Vec3 center() const { return (low + high) / 2; }
    Vec3 size() const { return high - low; }
};

// The shape that an object has for the physics. It follows the object's place and scale.
//
// Rays and the other queries below find a collider by its layers. Two colliders touch if one of them `meets` a layer of
// the other. A RigidBody is stopped by the colliders that it touches, except where one of the two is a trigger.
class Collider : public Component {
public:
    ~Collider() override;
    LayerMask layers() const { return _layers; }
    ColliderShape shape() const { return _shape; }
    float radius() const { return _radius; }
    void setSphere(Vec3 center, float radius);  // only for a sphere; the object's scale applies to both values
    Bounds bounds();                            // the box around the collider, in the world

    // Called after each step of the physics, with the other collider. onEnter: the two have begun to touch. onStay:
    // they touch, from the first step on. onExit: they have parted, or one was switched off. There is no onExit for a
    // collider that was destroyed.
    Event<Collider&> onEnter, onStay, onExit;

protected:
    void OnEnable() override;
    void OnDisable() override;

    ColliderShape _shape = ColliderShape::Box;
    Vec3 _center;                       // the middle of the shape, in the object's space
    Vec3 _size{1, 1, 1};                // the size of a box
    float _radius = 0.5f, _height = 1;  // for spheres and upright capsules; a capsule's height includes its round ends
    LayerMask _layers{1}, _meets;
    bool _isTrigger = false;

private:
    friend struct PhysicsBody;
    struct PhysicsBody* _body = nullptr;
};

struct RayHit {
    Ref<Collider> collider;
    Vec3 point, normal;
    float distance = 0;
};

// Returns the nearest collider of these layers that a ray meets within `length` units.
std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers = LayerMask::all());
// Returns the first collider of these layers that a sphere meets on its way along the ray. The hit's `distance` is how
// far the centre of the sphere comes.
std::optional<RayHit> castSphere(const Ray& ray, float radius, float length, LayerMask layers = LayerMask::all());
// Returns the colliders of these layers that reach into a sphere, at most as many as fit into `room`.
std::span<Collider*> overlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> room);

// The physics advance in steps of game time, before the components' updates. A long frame has several steps. There are
// steps only while there is a rigid body or a collider that meets something.
inline constexpr float physicsStepSeconds = 1.f / 60;
Event<>& beforePhysicsStep();
