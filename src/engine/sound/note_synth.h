#pragma once
#include <cstdint>
#include <vector>

#include "engine/sound/instrument.h"
#include "engine/sound/notes.h"

// Synthesises one note of an instrument, from its attack until it has faded out.
class NoteSynth {
public:
    NoteSynth(const SoundInstrument& instrument, const SoundNote& note, uint32_t seed);

    void play(float* left, float* right, int frames);  // adds the sound to `left` and `right`
    bool ended() const { return _frame >= _frames; }

    static float seconds(const SoundInstrument& instrument, const SoundNote& note);

private:
    // A state-variable filter with trapezoidal integration (Simper). Its cutoff frequency can change without causing
    // noise.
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
    void addOscillator(size_t index, Singer& singer, float* sound, int frames, float hertz, float glide);
    float envelope(float seconds) const;
    float hertz(float seconds) const;

    const SoundInstrument* _instrument;
    SoundNote _note;
    std::vector<Singer> _singers;
    int _frame = 0, _frames;
    float _level, _hertz;
    uint32_t _noise;
};
