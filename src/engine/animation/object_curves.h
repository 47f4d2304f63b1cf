#pragma once
#include "engine/math/curve.h"
#include "engine/world/models/model.h"

// The change that a clip makes to a scene object at one moment. Position and rotation are offsets; scale and colour are
// factors.
struct ObjectPoseOffset : JointPoseOffset {
    Color color;
};

// The animation curves of a scene object: the same as in the clips of models, plus `alpha` and `color`.
struct ObjectCurves {
    Curve atX, atY, atZ, rotX, rotY, rotZ, scale = 1, squash = 1, alpha = 1;
    ColorCurve color;
    FIELDS(atX, atY, atZ, rotX, rotY, rotZ, scale, squash, alpha, color)

    ObjectPoseOffset at(float time, float length) const;
};
