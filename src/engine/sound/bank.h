#pragma once
#include "engine/sound/instrument.h"
#include "engine/sound/score.h"

// The values that a parameter must have. A file writes 2, [1, 5], or one or several labels of a global parameter:
// "Halloween", ["Fair", "Beach"].
struct SoundCondition {
    float low = 0, high = 0;
    std::vector<std::string> labels;
    Json toJson() const;
    bool fromJson(const Json& json);
};

// One of the sounds that an event may play.
struct SoundVariant : SoundScore {
    std::map<std::string, SoundCondition> when;
    FIELDS(BASE(SoundScore), when)
};

// How an event follows a parameter: its pitch in semitones and its volume, over the parameter's value.
struct SoundParameterCurves {
    SoundCurve pitch, volume;
    FIELDS(pitch, volume)
};

// An event as a file describes it. content/sounds/README.md explains the fields.
struct SoundEventSettings {
    std::string bus = "bus:/";
    float volume = 1;
    float varyPitch = 0, varyVolume = 0;  // how far pitch and volume vary up and down, in semitones and as a share
    std::vector<float> pitches;           // in semitones; each start uses one of them
    float series = 0;    // a start within this many seconds of the last one takes the next pitch; 0: one by chance
    int most = 0;        // how many instances may sound at once; 0: the event sets no limit
    float cooldown = 0;  // seconds before the event may start again
    float fade = 0.5f;
    // The sound has its full volume up to the distance `near`, and is silent from `far` on. If `far` is 0, it is
    // equally loud everywhere.
    float near = 0, far = 0;
    std::map<std::string, float> ducks;  // buses that get softer while the event plays, and the share that they keep
    std::map<std::string, SoundParameterCurves> follow;
    std::vector<SoundVariant> sounds;
    FIELDS(bus, volume, varyPitch, varyVolume, pitches, series, most, cooldown, fade, near, far, ducks, follow, sounds)

    bool loops() const;  // whether at least one of the event's sounds loops
    bool uses(const std::string& parameter) const;
};

// A global parameter. A file gives its first value, or a list of labels: the parameter begins with the first label.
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
    std::map<std::string, SoundInstrument> instruments;
    std::map<std::string, SoundEventSettings> events;
    FIELDS(buses, parameters, instruments, events)

    // Reads a bank. Mistakes are logged, and the default stays in their place.
    void read(std::string_view name, const Json& json);
};
