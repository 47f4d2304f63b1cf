#pragma once
#include "engine/sound/instrument.h"
#include "engine/sound/score.h"

// The parameter values for which a sound may be played. In files: a number (2), a range ([1, 5]), or one or more labels
// of a global parameter ("Halloween" or ["Fair", "Beach"]).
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

// Maps a parameter's value to a pitch offset in semitones and a volume factor for the event.
struct SoundParameterCurves {
    SoundCurve pitch, volume;
    FIELDS(pitch, volume)
};

// The settings of an event in a bank file. content/sounds/README.md explains the fields.
struct SoundEventSettings {
    std::string bus = "bus:/";
    float volume = 1;
    float varyPitch = 0, varyVolume = 0;  // random variation up or down, in semitones and as a fraction of the volume
    std::vector<float> pitches;           // in semitones; each start uses one of them
    float series = 0;    // a start within this many seconds of the previous one takes the next pitch; 0: random pitch
    int most = 0;        // maximum number of instances playing at once; 0: the event sets no limit
    float cooldown = 0;  // seconds before the event may start again
    float fade = 0.5f;
    // The sound has full volume up to the distance `near`, and is silent from `far` on. If `far` is 0, distance has no
    // effect.
    float near = 0, far = 0;
    std::map<std::string, float> ducks;  // buses to duck while the event plays, with their volume factors
    std::map<std::string, SoundParameterCurves> follow;
    std::vector<SoundVariant> sounds;
    FIELDS(bus, volume, varyPitch, varyVolume, pitches, series, most, cooldown, fade, near, far, ducks, follow, sounds)

    bool loops() const;  // whether at least one of the event's sounds loops
    bool uses(const std::string& parameter) const;
};

// A global parameter. Files contain its initial value or a list of labels, the first of which is the initial one.
struct SoundParameter {
    float value = 0;
    std::vector<std::string> labels;
    Json toJson() const;
    bool fromJson(const Json& json);
};

// The content of a bank file in content/sounds.
struct SoundBank {
    std::vector<std::string> buses;
    std::map<std::string, SoundParameter> parameters;
    std::map<std::string, SoundInstrument> instruments;
    std::map<std::string, SoundEventSettings> events;
    FIELDS(buses, parameters, instruments, events)

    // Reads a bank. Errors are logged, and numbers out of range are clamped.
    void read(std::string_view name, const Json& json);
};
