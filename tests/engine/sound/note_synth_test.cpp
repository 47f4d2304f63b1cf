#include "engine/sound/note_synth.h"

#include <gtest/gtest.h>

// Measures the proportion of high frequencies in a note, independent of its volume: the energy of the differences
// between successive frames, relative to the energy of the frames.
static double brightness(const SoundInstrument& instrument, float strength) {
    std::vector<float> left(9600), right(9600);
    NoteSynth(instrument, {.start = 0, .length = 0.2f, .pitch = 60, .strength = strength}, 1)
        .play(left.data(), right.data(), int(left.size()));
    double steps = 0, all = 0;
    for (size_t i = 1; i < left.size(); ++i) {
        steps += (left[i] - left[i - 1]) * (left[i] - left[i - 1]);
        all += left[i] * left[i];
    }
    return steps / all;
}

TEST(NoteSynth, AStrongNoteIsBrighterToo) {
    const SoundInstrument instruments[] = {
        {.oscillators = {{}, {.ratio = 5, .volume = 0.3f}}},
        {.oscillators = {{}, {.shape = SoundShape::noise, .volume = 0.2f}}},
        {.oscillators = {{.fmRatio = 3, .fmDepth = 1}}},
        {.oscillators = {{.shape = SoundShape::saw}}, .lowpass = {{{0, 1500}}}},
    };
    for (const SoundInstrument& instrument : instruments) {
        const double normal = brightness(instrument, 1);
        EXPECT_GT(brightness(instrument, 1.3f), 1.1 * normal) << &instrument - instruments;
        EXPECT_LT(brightness(instrument, 0.6f), 0.9 * normal) << &instrument - instruments;
    }
}
