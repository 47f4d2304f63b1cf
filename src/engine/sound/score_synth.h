#pragma once
#include <memory>

#include "engine/sound/mixer.h"
#include "engine/sound/note_synth.h"
#include "engine/sound/reverb_and_echo.h"
#include "engine/sound/score.h"

// Synthesises a score into a sample, a piece at a time.
class ScoreSynth {
public:
    struct Part {
        SoundInstrument instrument;
        std::vector<SoundNote> notes;  // sorted by start time

        size_t next = 0;
        int64_t begin = 0;  // the frame that the times of `notes` are relative to
        std::vector<NoteSynth> synths{};
    };
    ScoreSynth(const SoundScore& score, std::vector<Part> parts);
    // Streams a long loop endlessly, a few seconds ahead of playback. `from` is the start position in the score, in
    // seconds.
    ScoreSynth(const SoundScore& score, std::vector<Part> parts, double from);
    static float seconds(const SoundScore& score, const std::vector<Part>& parts);  // the length with its tail

    const std::shared_ptr<SoundSample>& sample() const { return _sample; }
    void render();  // synthesises up to about half a second of sound
    bool ended() const { return !_sample->isStream() && _sample->ready == _sample->frames; }
    bool isAhead() const { return _sample->isStream() && _sample->writable() - _sample->ready < piece; }
    bool isForgotten() const { return _sample.use_count() == 1; }  // nobody else uses the sample any more

private:
    static constexpr int piece = SoundSample::rate / 2;

    // `parts` is an rvalue reference so that a delegating constructor can still read the parts while it creates the
    // sample.
    ScoreSynth(const SoundScore& score, std::vector<Part>&& parts, std::shared_ptr<SoundSample> sample);
    void play(Part& part, float* left, float* right, int frames);

    std::vector<Part> _parts;
    ReverbAndEcho _effects;
    bool _reverberates = false, _echoes = false;
    std::shared_ptr<SoundSample> _sample;
    uint32_t _seed = 1;
    float _offset[2] = {};
};
