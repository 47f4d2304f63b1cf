#pragma once
#include "engine/math/curve.h"
#include "engine/world/models/model.h"

// The change that a clip makes to a scene object at one moment: what is added to the object's place and angles, and
// what its scale and colour are multiplied by.
struct ObjectPoseOffset : JointPoseOffset {
    Color color;
};

// An ObjectPoseOffset that changes over time: the same curves as in the clips of models, and `alpha` and `color`.
struct ObjectCurves {
    Curve atX, atY, atZ, rotX, rotY, rotZ, scale = 1, squash = 1, alpha = 1;
    ColorCurve color;
    FIELDS(atX, atY, atZ, rotX, rotY, rotZ, scale, squash, alpha, color)

    ObjectPoseOffset at(float time, float length) const;
};
