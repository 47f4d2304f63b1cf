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

// A shape around an object. It follows the object's place and scale and is there while it is enabled.
//
// Rays and the other questions below find it by its layers. Two colliders touch if one of them `meets` a layer of the
// other; a RigidBody is stopped by what it touches, unless one of the two is a trigger.
class Collider : public Component {
public:
    ~Collider() override;
    LayerMask layers() const { return _layers; }
    ColliderShape shape() const { return _shape; }
    float radius() const { return _radius; }
    void setSphere(Vec3 center, float radius);  // of one that is a sphere; both before the object's scale
    Bounds bounds();                            // the box around it, in the world

    // After each step of the physics, with the other one: it has begun to touch, it touches (from the first step on),
    // it has left or was switched off. Nothing is said of one that was destroyed.
    Event<Collider&> onEnter, onStay, onExit;

protected:
    void OnEnable() override;
    void OnDisable() override;

    ColliderShape _shape = ColliderShape::Box;
    Vec3 _center;                       // from the object
    Vec3 _size{1, 1, 1};                // of a box
    float _radius = 0.5f, _height = 1;  // of the others; a capsule stands upright, ends included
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

// The nearest collider of these layers that a ray meets within so many units.
std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers = LayerMask::all());
// The same for a sphere that moves along the ray; `distance` is how far its centre comes.
std::optional<RayHit> castSphere(const Ray& ray, float radius, float length, LayerMask layers = LayerMask::all());
// The colliders of these layers that reach into a sphere, as many as fit into `room`.
std::span<Collider*> overlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> room);

// The physics go on in steps of game time, several in a long frame, before the components' updates. There are steps
// only while there is a rigid body or a collider that meets something.
inline constexpr float physicsStepSeconds = 1.f / 60;
Event<>& beforePhysicsStep();
