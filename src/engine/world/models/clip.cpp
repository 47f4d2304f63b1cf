#include "engine/world/models/clip.h"

#include <algorithm>
#include <cmath>

#include "engine/world/models/model.h"

static float eased(Clip::Easing easing, float u) {
    const float rest = 1 - u;
    switch (easing) {
        case Clip::Easing::Smooth: return u * u * (3 - 2 * u);
        case Clip::Easing::In: return u * u * u;
        case Clip::Easing::Out: return 1 - rest * rest * rest;
        case Clip::Easing::Overshoot: return 1 - 2.7f * rest * rest * rest + 1.7f * rest * rest;
        case Clip::Easing::Linear: break;
    }
    return u;
}

float Clip::Track::at(float time, float length) const {
    if (keys.empty()) {
        const float wave = std::sin(6.28318531f * (cycles * time / length + phase));
        return size * (positive ? std::abs(wave) : wave) + offset;
    }
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0) return keys.front().value;
    if (next == keys.size()) return keys.back().value;
    const Key &from = keys[next - 1], &to = keys[next];
    return lerp(from.value, to.value, eased(to.easing, (time - from.time) / (to.time - from.time)));
}

void poseClip(const Model& model, const Clip& clip, double time, std::vector<JointPoseOffset>& pose) {
    pose.assign(model.joints.size(), {});
    const float within = float(time - std::floor(time / clip.length) * clip.length);
    for (const Clip::Track& track : clip.tracks) {
        const float value = track.at(within, clip.length);
        for (size_t i = 0; i < pose.size(); ++i) {
            if (model.joints[i].name != track.joint) continue;
            JointPoseOffset& joint = pose[i];
            switch (track.channel) {
                case Clip::Channel::AtX: joint.at.x += value; break;
                case Clip::Channel::AtY: joint.at.y += value; break;
                case Clip::Channel::AtZ: joint.at.z += value; break;
                case Clip::Channel::RotX: joint.rotation.x += value; break;
                case Clip::Channel::RotY: joint.rotation.y += value; break;
                case Clip::Channel::RotZ: joint.rotation.z += value; break;
                case Clip::Channel::Scale: joint.scale *= value; break;
                case Clip::Channel::Squash: {
                    const float width = 1 / std::sqrt(std::max(value, 0.01f));
                    joint.scale = {joint.scale.x * width, joint.scale.y * value, joint.scale.z * width};
                    break;
                }
            }
        }
    }
}
