#pragma once
#include <map>

#include "engine/sound/notes.h"

// How a voice is used in one score.
struct SoundPart {
    std::string voice;
    float volume = 1, pan = 0;
    float reverb = 1, echo = 1;  // factors
    float strum = 0;             // seconds from one note of a chord to the next
    FIELDS(voice, volume, pan, reverb, echo, strum)
};

// The notes of one part in the order of their start, with times in seconds.
struct SoundTrack {
    SoundPart part;
    std::vector<SoundNote> notes;
};

// A single sound or a piece of music, as it is written. content/sounds/README.md explains the fields.
struct SoundScore {
    float tempo = 120, beats = 4;
    float bar = 0;  // seconds; 0: as tempo and beats say
    float swing = 0, loose = 0;
    float volume = 1;
    bool loop = false;
    float reverbSeconds = 1.2f, reverbTone = 7000;
    float echoSeconds = 0.3f, echoRepeats = 0.35f;
    std::map<std::string, SoundPart> parts;
    SoundPattern notes;
    std::map<std::string, SoundPattern> patterns;
    std::string order;
    FIELDS(tempo, beats, bar, swing, loose, volume, loop, reverbSeconds, reverbTone, echoSeconds, echoRepeats, parts,
           notes, patterns, order)

    float seconds() const;  // until the last bar is over; the tail rings on
    std::vector<SoundTrack> tracks() const;
    std::vector<float> entrances() const;           // seconds at which it may begin; none: at the first
    std::vector<std::string> patternNames() const;  // that the order asks for

private:
    struct Section {
        std::vector<const SoundPattern*> patterns;  // played together
        int bars = 0;                               // of the longest
        bool isEntrance = false;
    };
    std::vector<Section> sections() const;
    void add(const SoundPattern::Line& line, int firstBar, int bars, SoundTrack& track) const;
    float secondsAt(float bars) const;
    float barSeconds() const { return bar > 0 ? bar : 60 / tempo * beats; }
};
