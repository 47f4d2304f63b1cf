#pragma once
#include <vector>

#include "engine/base/ref.h"
#include "engine/math/math.h"

class SceneObject;

// Interpolates from `start` to `end`, but moves at most `maxDistance` away from `start`.
Vec3 LerpWithDistanceControl(Vec3 start, Vec3 end, float share, float maxDistance);

constexpr Vec3 ScaleInverse(Vec3 a, Vec3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }

SceneObject* FindClosestObjectToWorldPosition(const std::vector<Ref<SceneObject>>& objects, Vec3 position);
