#pragma once
#include "engine/physics/layers.h"
#include "engine/scene/scene.h"

ENUM(ColliderShape, Box, Sphere, Capsule)

// A shape around an object that rays meet. It follows the object and is there while it is enabled.
class Collider : public Component {
public:
    ~Collider() override;
    LayerMask layers() const { return _layers; }

protected:
    void OnEnable() override;
    void OnDisable() override;

    ColliderShape _shape = ColliderShape::Box;
    Vec3 _center;                       // from the object
    Vec3 _size{1, 1, 1};                // of a box
    float _radius = 0.5f, _height = 1;  // of the others; a capsule stands upright, ends included
    LayerMask _layers{1};

private:
    friend class Physics;
    struct Body;
    Body* _body = nullptr;
    unsigned _place = 0;  // the version of the object's place where the body stands
};

struct RayHit {
    Ref<Collider> collider;
    Vec3 point, normal;
    float distance = 0;
};

// The nearest collider of these layers that a ray meets within so many units.
std::optional<RayHit> castRay(const Ray& ray, float length, LayerMask layers = LayerMask::all());
