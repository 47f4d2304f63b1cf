#pragma once
#include "engine/sound/curve.h"

ENUM(SoundShape, sine, triangle, saw, square, noise)

struct SoundOscillator {
    SoundShape shape = SoundShape::sine;
    float ratio = 1;  // the frequency, as a multiple of the note's
    float volume = 1;
    float decay = 0;  // seconds until it has faded out; 0: it fades with the note
    float fmRatio = 1, fmDepth = 0, fmDecay = 0;
    FIELDS(shape, ratio, volume, decay, fmRatio, fmDepth, fmDecay)
};

// The settings of an instrument in a bank file. content/sounds/README.md explains the fields.
struct SoundInstrument {
    std::vector<SoundOscillator> oscillators = std::vector<SoundOscillator>(1);
    float pitch = 60;  // MIDI note number for notes written as "x"
    float volume = 1, pan = 0;
    float attack = 0.003f, decay = 0.5f, sustain = 0, release = 0;
    SoundCurve bend;               // pitch bend in semitones, over time in seconds
    SoundCurve lowpass, highpass;  // cutoff frequencies in hertz, over time in seconds; empty: no filter
    float resonance = 0;
    float vibratoRate = 5.5f, vibratoDepth = 0, vibratoDelay = 0.2f;
    int unison = 1;
    float detune = 0.1f, width = 0.6f;
    float reverb = 0, echo = 0;
    FIELDS(oscillators, pitch, volume, pan, attack, decay, sustain, release, bend, lowpass, highpass, resonance,
           vibratoRate, vibratoDepth, vibratoDelay, unison, detune, width, reverb, echo)
};
