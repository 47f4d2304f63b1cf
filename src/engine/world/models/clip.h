#pragma once
#include <string>
#include <vector>

class Json;
class Mistakes;
struct JointPose;
struct Model;

// An animation: for each joint, how its values change over time. It repeats.
struct Clip {
    enum class Channel { AtX, AtY, AtZ, RotX, RotY, RotZ, Scale, Squash };
    enum class Easing { Smooth, In, Out, Overshoot, Linear };

    struct Key {
        float time, value;
        Easing easing;  // leads up to this key
    };
    struct Track {
        std::string joint;
        Channel channel = Channel::AtX;
        std::vector<Key> keys;  // none for a wave
        float size = 0, cycles = 0, phase = 0, offset = 0;
        bool positive = false;  // the wave's lower half is turned up

        float at(float time, float length) const;
    };
    float length = 1;
    std::vector<Track> tracks;
};

Clip readClip(const Json& text, Mistakes& mistakes);

// How a clip changes a model's joints at a time; the joints it does not name rest.
void poseClip(const Model& model, const Clip& clip, double time, std::vector<JointPose>& pose);
