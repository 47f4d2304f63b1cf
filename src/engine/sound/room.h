#pragma once
#include <cstddef>
#include <vector>

// The room a sound is played in: a soft reverberation and an echo that swings from side to side.
class SoundRoom {
public:
    // Tone is the height in hertz above which the walls swallow sound.
    SoundRoom(float reverbSeconds, float reverbTone, float echoSeconds, float echoRepeats);

    // Adds what the room answers to a sound in mono.
    void reverb(const float* sound, float* left, float* right, int frames);
    void echo(const float* sound, float* left, float* right, int frames);

    static float echoTail(float seconds, float repeats);  // until it is 60 dB softer

private:
    struct Delay {
        explicit Delay(float seconds);
        float& now() { return sound[place]; }  // what went in so long ago; to be replaced by what goes in
        void next() { place = place + 1 < sound.size() ? place + 1 : 0; }
        std::vector<float> sound;
        size_t place = 0;
    };
    struct Wall {
        Delay delay;
        float keeps, damped = 0;
    };

    std::vector<Delay> _spread;
    std::vector<Wall> _walls;
    Delay _echoes[2];
    float _damping, _repeats, _echoTone[2] = {};
};
