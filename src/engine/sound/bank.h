#pragma once
#include <string>
#include <vector>

#include "engine/sound/curve.h"
#include "engine/sound/score.h"
#include "engine/sound/voice.h"

// Where a parameter must stand for a choice to be heard: between two numbers or at a label.
struct SoundCondition {
    std::string parameter, label;
    float low = 0, high = 0;
};

struct SoundChoice {
    std::vector<SoundCondition> when;
    SoundScore score;
};

// How a sound answers to a parameter: semitones and volume over its value.
struct SoundFollow {
    std::string parameter;
    SoundCurve pitch, volume;
};

// An event as it is written.
struct SoundDesign {
    std::string path, bus;
    int line = 0;
    float volume = 1;
    float varyPitch = 0, varyVolume = 0;  // semitones and share, up and down
    int most = 0;                         // at once; 0: no limit of its own
    float rest = 0;                       // seconds before it may start again
    float fade = 0.5f;
    float near = 0, far = 0;  // distances of full volume and of silence; far 0: alike everywhere
    std::vector<SoundFollow> follows;
    std::vector<SoundChoice> choices;
    bool loops() const;  // at least one of them
};

struct SoundParameter {
    std::string name;
    float value = 0;
    std::vector<std::string> labels;
};

// A file of content/sounds as plain values.
struct SoundBank {
    std::string name;
    std::vector<std::string> buses;
    std::vector<SoundParameter> parameters;
    std::vector<SoundVoice> voices;
    std::vector<SoundDesign> events;
};

// Mistakes are logged and leave a default; only a text that is no JSON object gives false.
bool readBank(std::string_view name, std::string_view text, SoundBank& bank);
