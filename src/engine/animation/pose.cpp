#include "engine/animation/pose.h"

#include <algorithm>

static void mix(JointPoseOffset& pose, const JointPoseOffset& other, float share) {
    pose.at = lerp(pose.at, other.at, share);
    pose.rotation = lerp(pose.rotation, other.rotation, share);
    pose.scale = lerp(pose.scale, other.scale, share);
}
static void mix(ObjectPoseOffset& pose, const ObjectPoseOffset& other, float share) {
    mix(static_cast<JointPoseOffset&>(pose), other, share);
    pose.color = lerp(pose.color, other.color, share);
}

static void add(JointPoseOffset& pose, const JointPoseOffset& other) {
    pose.at += other.at;
    pose.rotation += other.rotation;
    pose.scale = pose.scale * other.scale;
}
static void add(ObjectPoseOffset& pose, const ObjectPoseOffset& other) {
    add(static_cast<JointPoseOffset&>(pose), other);
    pose.color = pose.color * other.color;
}

// Combines two poses part by part. If one has fewer parts, the missing ones count as being at rest.
template <class Part, class Combine>
static void combine(std::vector<Part>& parts, const std::vector<Part>& others, Combine combine) {
    if (parts.size() < others.size()) parts.resize(others.size());
    for (size_t i = 0; i < parts.size(); ++i) combine(parts[i], i < others.size() ? others[i] : Part());
}

void Pose::mix(const Pose& other, float share) {
    const auto mixPart = [share](auto& part, const auto& with) { ::mix(part, with, share); };
    combine(joints, other.joints, mixPart);
    combine(objects, other.objects, mixPart);
}

void Pose::add(const Pose& other) {
    const auto addPart = [](auto& part, const auto& with) { ::add(part, with); };
    combine(joints, other.joints, addPart);
    combine(objects, other.objects, addPart);
}
