#pragma once
#include <string>
#include <vector>

class Json;
class MistakeLog;
struct JointPoseOffset;
struct Model;

// An animation of a model. Each track animates one channel of a joint.
struct Clip {
    enum class Channel { AtX, AtY, AtZ, RotX, RotY, RotZ, Scale, Squash };
    enum class Easing { Smooth, In, Out, Overshoot, Linear };

    struct Key {
        float time, value;
        Easing easing;  // the easing from the previous key to this one
    };
    struct Track {
        std::string joint;
        Channel channel = Channel::AtX;
        std::vector<Key> keys;  // empty if the track is a sine wave or a constant
        float size = 0, cycles = 0, phase = 0, offset = 0;
        bool positive = false;  // whether the wave takes the absolute value of the sine

        float at(float time, float length) const;
    };
    float length = 1;
    std::vector<Track> tracks;
};

Clip readClip(const Json& text, MistakeLog& mistakes);

// Calculates the pose of a model at this time of a clip. The clip loops: times beyond its end wrap around. Joints
// without a track stay at rest.
void poseClip(const Model& model, const Clip& clip, double time, std::vector<JointPoseOffset>& pose);
