#pragma once
#include <string>
#include <vector>

#include "engine/json.h"
#include "engine/sound/curve.h"

// One wave of a voice.
struct SoundWave {
    enum Shape { Sine, Triangle, Saw, Square, Noise };
    Shape shape = Sine;
    float ratio = 1;  // to the note's frequency
    float volume = 1;
    float decay = 0;  // seconds, when it fades before the voice does
    float fmRatio = 1, fmDepth = 0, fmDecay = 0;
};

// An instrument, as a designer writes it under "voices"; the README in content/sounds explains the fields.
struct SoundVoice {
    std::string name;
    std::vector<SoundWave> waves = {{}};
    float pitch = 60;  // of the note x
    float volume = 1, pan = 0;
    float attack = 0.003f, decay = 0.5f, sustain = 0, release = 0;
    SoundCurve bend;               // semitones over seconds
    SoundCurve lowpass, highpass;  // hertz over seconds; empty: open
    float resonance = 0;
    float vibratoRate = 5.5f, vibratoDepth = 0, vibratoDelay = 0.2f;
    int unison = 1;
    float detune = 0.1f, width = 0.6f;
    float reverb = 0, echo = 0;
};

// A voice may begin as a copy of an earlier one. Mistakes are logged and leave a default.
SoundVoice readVoice(std::string_view file, const std::string& name, const Json& json,
                     const std::vector<SoundVoice>& earlier);
