#pragma once
#include <string>
#include <vector>

class Json;
class MistakeLog;
struct JointPoseOffset;
struct Model;

// A repeating animation. It says for each joint how its values change over time.
struct Clip {
    enum class Channel { AtX, AtY, AtZ, RotX, RotY, RotZ, Scale, Squash };
    enum class Easing { Smooth, In, Out, Overshoot, Linear };

    struct Key {
        float time, value;
        Easing easing;  // how the value moves from the key before to this one
    };
    struct Track {
        std::string joint;
        Channel channel = Channel::AtX;
        std::vector<Key> keys;  // empty for a wave
        float size = 0, cycles = 0, phase = 0, offset = 0;
        bool positive = false;  // whether the wave's lower half is turned up

        float at(float time, float length) const;
    };
    float length = 1;
    std::vector<Track> tracks;
};

Clip readClip(const Json& text, MistakeLog& mistakes);

// Finds out how a clip changes a model's joints at this time. Joints that the clip does not mention stay at rest.
void poseClip(const Model& model, const Clip& clip, double time, std::vector<JointPoseOffset>& pose);
