#pragma once
#include <map>

#include "engine/sound/notes.h"

// How a score uses an instrument.
struct SoundPart {
    std::string instrument;
    float volume = 1, pan = 0;
    float reverb = 1, echo = 1;  // factors for the instrument's own values
    float strum = 0;             // delay between the notes of a chord, in seconds
    FIELDS(instrument, volume, pan, reverb, echo, strum)
};

// The notes of one part, sorted by start time. Times are in seconds.
struct ScoreTrack {
    SoundPart part;
    std::vector<SoundNote> notes;
};

// A single sound or a piece of music in a bank file. content/sounds/README.md explains the fields.
struct SoundScore {
    float tempo = 120, beats = 4;
    float bar = 0;  // seconds; 0: calculated from tempo and beats
    float swing = 0, humanise = 0;
    float volume = 1;
    bool loop = false;
    float reverbSeconds = 1.2f, reverbTone = 7000;
    float echoSeconds = 0.3f, echoFeedback = 0.35f;
    std::map<std::string, SoundPart> parts;
    SoundPattern notes;
    std::map<std::string, SoundPattern> patterns;
    std::string order;
    FIELDS(tempo, beats, bar, swing, humanise, volume, loop, reverbSeconds, reverbTone, echoSeconds, echoFeedback,
           parts, notes, patterns, order)

    float seconds() const;  // the length up to the end of the last bar, without the tail
    std::vector<ScoreTrack> tracks() const;
    std::vector<float> entrances() const;  // possible start positions in seconds; if empty, the score starts at 0
    std::vector<std::string> patternNames() const;  // names of the patterns in `order`

private:
    struct Section {
        std::vector<const SoundPattern*> patterns;  // the patterns that are played together
        int bars = 0;                               // the length of the longest pattern
        bool isEntrance = false;
    };
    std::vector<Section> sections() const;
    void add(const SoundPattern::Line& line, int firstBar, int bars, ScoreTrack& track) const;
    float secondsAt(float bars) const;
    float barSeconds() const { return bar > 0 ? bar : 60 / tempo * beats; }
};
