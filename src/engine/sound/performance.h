#pragma once
#include <memory>

#include "engine/sound/mixer.h"
#include "engine/sound/room.h"
#include "engine/sound/score.h"
#include "engine/sound/tone.h"

// Plays a score into a sample, a piece at a time.
class SoundPerformance {
public:
    struct Part {
        SoundVoice voice;
        std::vector<SoundNote> notes;  // in the order of their start

        size_t next = 0;
        std::vector<SoundTone> tones;
    };
    SoundPerformance(const SoundScore& score, std::vector<Part> parts);
    static float seconds(const SoundScore& score, const std::vector<Part>& parts);  // tail included

    const std::shared_ptr<SoundSample>& sample() const { return _sample; }
    void playOn();  // about half a second more
    bool ended() const { return _sample->ready == _sample->frames; }

private:
    void play(Part& part, float* left, float* right, int frames);

    std::vector<Part> _parts;
    SoundRoom _room;
    bool _reverberates = false, _echoes = false;
    std::shared_ptr<SoundSample> _sample;
    uint32_t _seed = 1;
    float _offset[2] = {};
};
