#pragma once
#include <cstddef>
#include <vector>

// The room a sound is played in: a soft reverberation and an echo that swings from side to side.
class SoundRoom {
public:
    // `reverbTone` is the frequency in hertz above which the walls swallow sound.
    SoundRoom(float reverbSeconds, float reverbTone, float echoSeconds, float echoRepeats);

    // These add the room's answer to a sound in mono.
    void reverb(const float* sound, float* left, float* right, int frames);
    void echo(const float* sound, float* left, float* right, int frames);

    static float echoTail(float seconds, float repeats);  // seconds until the echo is 60 dB softer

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

    std::vector<Delay> _spread;
    std::vector<Wall> _walls;
    Delay _echoes[2];
    float _damping, _repeats, _echoTone[2] = {};
};
