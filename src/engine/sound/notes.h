#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"

// A note. Its times are in bars after parsing, and in seconds in a ScoreTrack.
struct SoundNote {
    float start = 0, length = 0;
    float pitch = 0;  // MIDI note number, where 60 is middle C; 0: the instrument's own pitch
    float strength = 1;
};

// Parses a line of notes, such as "c5 e g! . | [a4 b] c5+e+g - x"; content/sounds/README.md explains the syntax.
// Returns the number of bars, or 0 with a message in `error`.
int readNotes(std::string_view text, std::vector<SoundNote>& notes, std::string& error);

// Lines of notes that are played together, one for each instrument or part. Shorter lines repeat until the longest one
// ends. Example from a file: {"bell": "c5 e g", "drum": "x . x ."}.
struct SoundPattern {
    struct Line {
        std::string part, text;
        int bars = 0;
        std::vector<SoundNote> notes;
    };
    std::vector<Line> lines;
    int bars = 0;
};
JSON_CONVERTER(SoundPattern)
