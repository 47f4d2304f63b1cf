#pragma once
#include <string>
#include <vector>

#include "engine/sound/notes.h"

class SoundFields;

// The notes of one voice.
struct SoundTrack {
    std::string voice;
    int line = 0;  // in the file
    std::vector<SoundNote> notes;
};

// A piece of music or a single sound: who plays what and when, in seconds, and the room it is played in.
struct SoundScore {
    std::vector<SoundTrack> tracks;
    float seconds = 0;  // without the tail that rings on
    bool loops = false;
    float reverbSeconds = 1.2f, reverbTone = 4000;
    float echoSeconds = 0.3f, echoRepeats = 0.35f;
};

SoundScore readScore(SoundFields& fields);
