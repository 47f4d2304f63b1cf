#pragma once
#include <vector>

#include "engine/math/curve.h"

// The trajectory of a projectile: a straight line, plus a height curve that can be tilted sideways.
struct ProjectileArc {
    Vec3 Start, End;
    Vec3 Up;  // direction of the curve's height, perpendicular to the line

    Vec3 At(float share, const Curve& height) const { return lerp(Start, End, share) + Up * height.at(share); }
};

// Creates an arc to each target. Arcs to the same target are spread evenly over `bendRange`, in degrees. A single arc
// uses the middle of the range.
std::vector<ProjectileArc> FanOutArcs(Vec3 source, const std::vector<Vec3>& targets, Vec2 bendRange);
