#pragma once
#include "engine/math.h"

// In the scene, z grows away from the camera, like the rows of a level. In models, and in what draws them, it grows
// towards it, where their fronts look. This leads from one to the other, either way.
constexpr Vec3 flipDepth(Vec3 v) { return {v.x, v.y, -v.z}; }
constexpr Matrix flipDepth(const Matrix& m) { return {flipDepth(m.x), flipDepth(m.y), -flipDepth(m.z), flipDepth(m.at)}; }
