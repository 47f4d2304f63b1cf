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
        int64_t begin = 0;  // the frame with which its current round began
        std::vector<SoundTone> tones{};
    };
    SoundPerformance(const SoundScore& score, std::vector<Part> parts);
    // Plays on and on, a few seconds ahead of who listens, and begins so many seconds after the score does.
    SoundPerformance(const SoundScore& score, std::vector<Part> parts, double from);
    static float seconds(const SoundScore& score, const std::vector<Part>& parts);  // tail included

    const std::shared_ptr<SoundSample>& sample() const { return _sample; }
    void playOn();  // about half a second more
    bool ended() const { return !_sample->flows() && _sample->ready == _sample->frames; }
    bool isAhead() const { return _sample->flows() && _sample->writable() - _sample->ready < piece; }
    bool isForgotten() const { return _sample.use_count() == 1; }  // nobody else has its sample any more

private:
    static constexpr int piece = SoundSample::rate / 2;

    // The parts come by reference, as the other constructors still look at them while they make the sample.
    SoundPerformance(const SoundScore& score, std::vector<Part>&& parts, std::shared_ptr<SoundSample> sample);
    void play(Part& part, float* left, float* right, int frames);

    std::vector<Part> _parts;
    SoundRoom _room;
    bool _reverberates = false, _echoes = false;
    std::shared_ptr<SoundSample> _sample;
    uint32_t _seed = 1;
    float _offset[2] = {};
};
