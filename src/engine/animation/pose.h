#pragma once
#include <vector>

#include "engine/animation/object_curves.h"

// What an animator shows at one moment: how it changes the joints of its model, and scene objects.
struct Pose {
    std::vector<JointPoseOffset> joints;
    std::vector<ObjectPoseOffset> objects;

    void mix(const Pose& other, float share);  // a share of 0 keeps this pose, 1 gives the other
    void add(const Pose& other);
};
