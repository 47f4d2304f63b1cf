#pragma once
#include <vector>

#include "engine/math/math.h"

// These functions process polylines. Models use polylines as profiles, as paths and, if closed, as outlines.

// Replaces each corner with a curve of `steps` segments, which starts and ends up to `radius` away from the corner.
std::vector<Vec3> roundCorners(const std::vector<Vec3>& line, float radius, int steps, bool closed);
// Returns a Catmull-Rom spline through the points, with `steps` segments from one point to the next.
std::vector<Vec3> smoothLine(const std::vector<Vec3>& line, int steps, bool closed);
// Moves a closed line in the x-y plane inwards. The line must run counter-clockwise.
std::vector<Vec3> shrinkOutline(const std::vector<Vec3>& outline, float distance);
float outlineArea(const std::vector<Vec3>& outline);  // negative if the line runs clockwise
// Triangulates the area inside a closed line, which must run counter-clockwise. Returns three indexes per triangle.
std::vector<unsigned> triangulate(const std::vector<Vec3>& outline);
