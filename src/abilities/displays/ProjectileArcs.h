#pragma once
#include <vector>

#include "engine/math/curve.h"

// The way of one projectile: a straight line, and above it a curve that leans to one side.
struct ProjectileArc {
    Vec3 Start, End;
    Vec3 Up;  // at a right angle to the line

    Vec3 At(float share, const Curve& height) const { return lerp(Start, End, share) + Up * height.at(share); }
};

// One arc to each target. Those to the same place fan out evenly over the range of degrees; a single one takes its
// middle.
std::vector<ProjectileArc> FanOutArcs(Vec3 source, const std::vector<Vec3>& targets, Vec2 bendRange);
