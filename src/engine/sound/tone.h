#pragma once
#include <cstdint>
#include <vector>

#include "engine/sound/notes.h"
#include "engine/sound/voice.h"

// One note of a voice, from its attack until it has died away.
class SoundTone {
public:
    SoundTone(const SoundVoice& voice, const SoundNote& note, uint32_t seed);

    void play(float* left, float* right, int frames);  // adds the sound to `left` and `right`
    bool ended() const { return _frame >= _frames; }

    static float seconds(const SoundVoice& voice, const SoundNote& note);

private:
    // A filter of two poles whose corner frequency can move without noise.
    struct Filter {
        float a = 0, b = 0;
        void pass(float* sound, int frames, float hertz, float resonance, bool keepsLow);
    };
    struct Singer {
        float tune, left, right;
        std::vector<double> phases, fmPhases;
        Filter low, high;
    };

    void step(float* left, float* right, int frames);
    void addWave(size_t wave, Singer& singer, float* sound, int frames, float hertz, float glide);
    float envelope(float seconds) const;
    float hertz(float seconds) const;

    const SoundVoice* _voice;
    SoundNote _note;
    std::vector<Singer> _singers;
    int _frame = 0, _frames;
    float _level, _hertz;
    uint32_t _noise;
};
