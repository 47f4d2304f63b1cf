#include "core/util/Vectors.h"

#include <limits>

#include "engine/scene/scene.h"

Vec3 LerpWithDistanceControl(Vec3 start, Vec3 end, float share, float maxDistance) {
    const Vec3 offset = end - start, step = offset * clamp(share, 0.f, 1.f);
    if (length(step) <= maxDistance) return start + step;
    return length(offset) < 0.00001f ? start : start + normalized(offset) * maxDistance;
}

SceneObject* FindClosestObjectToWorldPosition(const std::vector<Ref<SceneObject>>& objects, Vec3 position) {
    SceneObject* closest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        const Vec3 offset = object->position() - position;
        if (dot(offset, offset) >= least) continue;
        least = dot(offset, offset);
        closest = object.get();
    }
    return closest;
}
