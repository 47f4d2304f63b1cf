#pragma once
#include <vector>

#include "engine/base/ref.h"
#include "engine/math/math.h"

class SceneObject;

// Functions for positions in the world.

// Returns the point at this share of the way from start to end, but never farther than maxDistance from the start.
Vec3 LerpWithDistanceControl(Vec3 start, Vec3 end, float share, float maxDistance);

constexpr Vec3 ScaleInverse(Vec3 a, Vec3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }

SceneObject* FindClosestObjectToWorldPosition(const std::vector<Ref<SceneObject>>& objects, Vec3 position);
