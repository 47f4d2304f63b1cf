#pragma once
#include "engine/sound/score.h"
#include "engine/sound/voice.h"

// Where a parameter must stand: in files 2, [1, 5], or one or several of a global parameter's labels: "Halloween",
// ["Fair", "Beach"].
struct SoundCondition {
    float low = 0, high = 0;
    std::vector<std::string> labels;
    Json toJson() const;
    bool fromJson(const Json& json);
};

// One of the sounds that an event may play.
struct SoundChoice : SoundScore {
    std::map<std::string, SoundCondition> when;
    FIELDS(BASE(SoundScore), when)
};

// How an event answers to a parameter: semitones and volume over its value.
struct SoundFollow {
    SoundCurve pitch, volume;
    FIELDS(pitch, volume)
};

// An event, as it is written. content/sounds/README.md explains the fields.
struct SoundDesign {
    std::string bus = "bus:/";
    float volume = 1;
    float varyPitch = 0, varyVolume = 0;  // semitones and share, up and down
    std::vector<float> pitches;           // in semitones; each start takes one
    float series = 0;  // seconds in which the next start takes the next pitch; 0: it is left to chance
    int most = 0;      // at once; 0: no limit of its own
    float rest = 0;    // seconds before it may start again
    float fade = 0.5f;
    float near = 0, far = 0;              // distances of full volume and of silence; far 0: alike everywhere
    std::map<std::string, float> hushes;  // what remains of other buses while it plays
    std::map<std::string, SoundFollow> follow;
    std::vector<SoundChoice> sounds;
    FIELDS(bus, volume, varyPitch, varyVolume, pitches, series, most, rest, fade, near, far, hushes, follow, sounds)

    bool loops() const;  // at least one of its sounds
    bool uses(const std::string& parameter) const;
};

// A global parameter: in files its first value, or its labels, of which it begins with the first.
struct SoundParameter {
    float value = 0;
    std::vector<std::string> labels;
    Json toJson() const;
    bool fromJson(const Json& json);
};

// A file of content/sounds.
struct SoundBank {
    std::vector<std::string> buses;
    std::map<std::string, SoundParameter> parameters;
    std::map<std::string, SoundVoice> voices;
    std::map<std::string, SoundDesign> events;
    FIELDS(buses, parameters, voices, events)

    // Mistakes are logged and leave a default.
    void read(std::string_view name, const Json& json);
};
