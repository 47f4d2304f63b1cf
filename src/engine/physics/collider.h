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

// The collision shape of an object. It follows the object's position, rotation and scale.
//
// Ray casts and the other queries below filter colliders by layer. Two colliders can touch if the `meets` mask of one
// includes a layer of the other. A RigidBody is stopped by the colliders that it touches, unless one of the two is a
// trigger.
class Collider : public Component {
public:
    ~Collider() override;
    LayerMask layers() const { return _layers; }
    ColliderShape shape() const { return _shape; }
    float radius() const { return _radius; }
    void setSphere(Vec3 center, float radius);  // for spheres only; the object's scale applies to both values
    Bounds bounds();                            // the axis-aligned bounding box in world space

    // Raised after each physics step, with the other collider. onEnter: the two have started touching. onStay: they are
    // touching, including in the step of onEnter. onExit: they have separated, or one was disabled. There is no onExit
    // if one of them was destroyed.
    Event<Collider&> onEnter, onStay, onExit;

protected:
    void OnEnable() override;
    void OnDisable() override;

    ColliderShape _shape = ColliderShape::Box;
    Vec3 _center;                       // the centre of the shape, in the object's local space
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

// Casts a ray of `length` units and returns its nearest hit on these layers, if any.
std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers = LayerMask::all());
// Sweeps a sphere along a ray for `length` units and returns its first hit on these layers, if any. The hit's
// `distance` is how far the centre of the sphere travels before it.
std::optional<RayHit> castSphere(const Ray& ray, float radius, float length, LayerMask layers = LayerMask::all());
// Finds the colliders on these layers that overlap a sphere. Stores them in `room`, as many as fit, and returns the
// part of `room` that was filled.
std::span<Collider*> overlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> room);

// Physics runs in fixed steps of game time, before the components update. A long frame has several steps. Steps are
// only taken while an enabled collider has a RigidBody or a `meets` mask.
inline constexpr float physicsStepSeconds = 1.f / 60;
Event<>& beforePhysicsStep();
