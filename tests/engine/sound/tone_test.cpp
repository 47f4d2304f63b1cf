#include "engine/sound/tone.h"

#include <gtest/gtest.h>

// How much of a note lies high, whatever its volume: the steps between its frames, measured by the frames.
static double brightness(const SoundVoice& voice, float strength) {
    std::vector<float> left(9600), right(9600);
    SoundTone(voice, {.start = 0, .length = 0.2f, .pitch = 60, .strength = strength}, 1)
        .play(left.data(), right.data(), int(left.size()));
    double steps = 0, all = 0;
    for (size_t i = 1; i < left.size(); ++i) {
        steps += (left[i] - left[i - 1]) * (left[i] - left[i - 1]);
        all += left[i] * left[i];
    }
    return steps / all;
}

TEST(SoundTone, AStrongNoteIsBrighterToo) {
    const SoundVoice voices[] = {
        {.waves = {{}, {.ratio = 5, .volume = 0.3f}}},
        {.waves = {{}, {.shape = SoundShape::noise, .volume = 0.2f}}},
        {.waves = {{.fmRatio = 3, .fmDepth = 1}}},
        {.waves = {{.shape = SoundShape::saw}}, .lowpass = {{{0, 1500}}}},
    };
    for (const SoundVoice& voice : voices) {
        const double normal = brightness(voice, 1);
        EXPECT_GT(brightness(voice, 1.3f), 1.1 * normal) << &voice - voices;
        EXPECT_LT(brightness(voice, 0.6f), 0.9 * normal) << &voice - voices;
    }
}
