#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"

// A note. Times are in bars when it has just been read, and in seconds when it is to be played.
struct SoundNote {
    float start = 0, length = 0;
    float pitch = 0;  // 60 is the middle C, a semitone is 1; 0 is the instrument's own pitch
    float strength = 1;
};

// Reads a line of notes such as "c5 e g! . | [a4 b] c5+e+g - x"; content/sounds/README.md explains them.
// Returns the number of bars, or 0 and a sentence in `error`.
int readNotes(std::string_view text, std::vector<SoundNote>& notes, std::string& error);

// Lines of notes that are played together, one for each instrument or part. Shorter lines are repeated until the
// longest is over. A file writes {"bell": "c5 e g", "drum": "x . x ."}.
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
