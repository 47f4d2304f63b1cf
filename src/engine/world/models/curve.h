#pragma once
#include <vector>

#include "engine/math/math.h"

// These functions handle lines through points. Models use such lines as profiles, as paths and, closed, as outlines.

// Replaces each corner by a curve of `steps` pieces. It begins up to `radius` before the corner and ends as far behind.
std::vector<Vec3> roundCorners(const std::vector<Vec3>& line, float radius, int steps, bool closed);
// Draws a Catmull-Rom spline through the points, `steps` pieces from one to the next.
std::vector<Vec3> smoothLine(const std::vector<Vec3>& line, int steps, bool closed);
// Moves a closed line in the x-y plane inwards. The line must run counter-clockwise.
std::vector<Vec3> shrinkOutline(const std::vector<Vec3>& outline, float distance);
float outlineArea(const std::vector<Vec3>& outline);  // negative if the line runs clockwise
// Cuts the area within a closed line into triangles, three indexes each.
std::vector<unsigned> triangulate(const std::vector<Vec3>& outline);
