#pragma once
#include <vector>

#include "engine/animation/object_curves.h"

// The pose that an animator applies at one moment, to the joints of its model and to scene objects.
struct Pose {
    std::vector<JointPoseOffset> joints;
    std::vector<ObjectPoseOffset> objects;

    void mix(const Pose& other, float share);  // lerps to `other`: 0 keeps this pose, 1 gives the other
    void add(const Pose& other);
};
