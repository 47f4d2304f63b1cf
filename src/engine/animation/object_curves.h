#pragma once
#include "engine/math/curve.h"
#include "engine/world/models/model.h"

// How a clip changes a scene object at one moment: added to its place and angles, multiplied with its scale and colour.
struct ObjectPose : JointPose {
    Color color;
};

// An ObjectPose that changes over time: the same curves as in the clips of models, and `alpha` and `color`.
struct ObjectCurves {
    Curve atX, atY, atZ, rotX, rotY, rotZ, scale = 1, squash = 1, alpha = 1;
    ColorCurve color;
    FIELDS(atX, atY, atZ, rotX, rotY, rotZ, scale, squash, alpha, color)

    ObjectPose at(float time, float length) const;
};
