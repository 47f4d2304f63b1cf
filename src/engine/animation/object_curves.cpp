#include "engine/animation/object_curves.h"

#include <cmath>

ObjectPoseOffset ObjectCurves::at(float time, float length) const {
    ObjectPoseOffset pose;
    pose.at = {atX.at(time, length), atY.at(time, length), atZ.at(time, length)};
    pose.rotation = {rotX.at(time, length), rotY.at(time, length), rotZ.at(time, length)};
    const float size = scale.at(time, length), height = squash.at(time, length);
    const float width = size / std::sqrt(height > 0.01f ? height : 0.01f);
    pose.scale = {width, size * height, width};
    pose.color = color.at(time);
    pose.color.a *= alpha.at(time, length);
    return pose;
}
