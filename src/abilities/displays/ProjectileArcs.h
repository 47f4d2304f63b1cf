#pragma once
#include <vector>

#include "engine/math/curve.h"

// The way of one projectile: a straight line, and above it a curve that leans to one side.
struct ProjectileArc {
    Vec3 Start, End;
    Vec3 Up;  // the direction of the curve's height, at a right angle to the line

    Vec3 At(float share, const Curve& height) const { return lerp(Start, End, share) + Up * height.at(share); }
};

// Makes one arc to each target. Arcs to the same place fan out evenly over the range of degrees; a single arc takes the
// middle of the range.
std::vector<ProjectileArc> FanOutArcs(Vec3 source, const std::vector<Vec3>& targets, Vec2 bendRange);
