#include "core/util/Vectors.h"

#include <limits>

#include "engine/scene/scene.h"

Vec3 LerpWithDistanceControl(Vec3 start, Vec3 end, float share, float maxDistance) {
    const Vec3 way = end - start, step = way * clamp(share, 0.f, 1.f);
    if (length(step) <= maxDistance) return start + step;
    return length(way) < 0.00001f ? start : start + normalized(way) * maxDistance;
}

SceneObject* FindClosestObjectToWorldPosition(const std::vector<Ref<SceneObject>>& objects, Vec3 position) {
    SceneObject* closest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        const Vec3 way = object->position() - position;
        if (dot(way, way) >= least) continue;
        least = dot(way, way);
        closest = object.get();
    }
    return closest;
}
