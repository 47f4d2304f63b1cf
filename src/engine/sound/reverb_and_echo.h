#pragma once
#include <cstddef>
#include <vector>

// Lets a sound ring in a room: reverb from a feedback delay network, and a ping-pong delay as echo.
class ReverbAndEcho {
public:
    // `reverbTone` is the frequency in hertz above which the walls swallow sound.
    ReverbAndEcho(float reverbSeconds, float reverbTone, float echoSeconds, float echoFeedback);

    // These add the room's answer to a sound in mono.
    void reverb(const float* sound, float* left, float* right, int frames);
    void echo(const float* sound, float* left, float* right, int frames);

    static float echoTail(float seconds, float feedback);  // seconds until the echo is 60 dB softer

private:
    struct Delay {
        explicit Delay(float seconds);
        // Returns the sound that went in one delay ago. Put the present sound in its place.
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
