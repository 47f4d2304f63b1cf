#pragma once
#include <cstddef>
#include <vector>

// Adds reverb and echo to a sound. The reverb is a feedback delay network, the echo a ping-pong delay.
class ReverbAndEcho {
public:
    // `reverbTone` is the frequency in hertz above which the reverb is damped.
    ReverbAndEcho(float reverbSeconds, float reverbTone, float echoSeconds, float echoFeedback);

    // These functions take a mono sound and add its reverb or echo to `left` and `right`.

    void reverb(const float* sound, float* left, float* right, int frames);
    void echo(const float* sound, float* left, float* right, int frames);

    static float echoTail(float seconds, float feedback);  // seconds until the echo has faded by 60 dB

private:
    struct Delay {
        explicit Delay(float seconds);
        // Returns the value that was stored one delay time ago. Overwrite it with the current one.
        float& now() { return sound[place]; }
        void next() { place = place + 1 < sound.size() ? place + 1 : 0; }
        std::vector<float> sound;
        size_t place = 0;
    };
    struct Wall {
        Delay delay;
        float keeps, damped = 0;
    };

    std::vector<Delay> _diffusers;
    std::vector<Wall> _walls;
    Delay _echoes[2];
    float _damping, _feedback, _echoTone[2] = {};
};
