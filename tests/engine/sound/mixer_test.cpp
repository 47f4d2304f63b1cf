/*
 * Feeds the mixer simple samples, such as constants and sine waves, whose sum can be calculated,
 * and checks the output frame by frame. mix() carries on where the last call stopped, so a test
 * can change voices between calls and look at the transitions. The output lags by one block
 * because of the limiter, which the checks have to allow for.
 */
#include "engine/sound/mixer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

static constexpr int block = SoundMixer::block;

// Returns the left channel only, which is enough because fill() writes the same value to both.
static std::vector<float> mix(SoundMixer& mixer, int frames) {
    std::vector<float> stereo(size_t(frames) * 2);
    mixer.mix(stereo.data(), frames);
    std::vector<float> left;
    for (int i = 0; i < frames; ++i) left.push_back(stereo[size_t(i) * 2]);
    return left;
}

static void fill(SoundSample& sample, float (*value)(int frame)) {
    for (int i = 0; i < sample.frames; ++i) sample.write(i, value(i), value(i));
    // The mixer plays only up to this mark, so without it the voice would wait at the start.
    sample.ready = sample.frames;
}

// The loop lasts 1,000 frames, and its tail rings on for 2,000 more. The output must be the sum of all overlapping
// repetitions.
TEST(SoundMixer, ALoopRingsOverItsSeam) {
    const auto ring = [](int frame) { return 0.3f * std::exp(-float(frame) / 700) * std::sin(0.05f * float(frame)); };
    SoundSample sample(3000, 1000);
    fill(sample, ring);
    SoundMixer mixer;
    mixer.start(sample, {});
    const std::vector<float> heard = mix(mixer, 8000);
    for (int i = block; i < 8000; ++i) {
        const int now = i - block;  // the limiter delays the output by one block
        float expected = 0;
        // Adds the repetitions that sound at this moment. For now = 2500 these are frames 500,
        // 1500 and 2500 of the sample; for now = 500 it is frame 500 alone, because no earlier
        // repetition exists.
        for (int frame = now % 1000; frame <= now && frame < 3000; frame += 1000) expected += ring(frame);
        ASSERT_NEAR(heard[size_t(i)], expected, 3e-4) << now;
    }
}

TEST(SoundMixer, NeverClips) {
    SoundSample sample(48000, 0);
    fill(sample, [](int frame) { return frame % 4000 < 2000 ? 0.2f : std::sin(0.1f * float(frame)); });
    SoundMixer mixer;
    // Twenty voices add up to a steady 4.0 in one half of each 4,000 frames and to a sine of up to
    // 20 in the other, far above the ceiling.
    for (int i = 0; i < 20; ++i) mixer.start(sample, {});
    float highest = 0;
    for (float value : mix(mixer, 48000)) highest = std::max(highest, std::fabs(value));
    EXPECT_LE(highest, 0.8401f);
    // Without a lower limit, a mixer that turned everything down too far would pass as well.
    EXPECT_GE(highest, 0.8f);
}

// Volume changes, pauses and seeks must be smoothed, because a step between two frames would click.
TEST(SoundMixer, ChangesDoNotClick) {
    SoundSample sample(480000, 0);
    fill(sample, [](int) { return 0.5f; });
    SoundMixer mixer;
    const int voice = mixer.start(sample, {});
    std::vector<float> heard = mix(mixer, 2 * block);
    const auto then = [&](int frames) {
        for (float value : mix(mixer, frames)) heard.push_back(value);
    };
    mixer.set(voice, {.left = 0.2f});
    then(1000);
    mixer.set(voice, {.paused = true});
    then(1000);
    // Read after the fade into the pause is over, so that from here on the position has to stand
    // still exactly.
    const double position = mixer.position(voice);
    then(1000);
    EXPECT_EQ(mixer.position(voice), position);
    EXPECT_EQ(heard.back(), 0);
    // Settings are replaced as a whole, so empty ones end the pause and also bring the left volume
    // back to its default.
    mixer.set(voice, {});
    then(1000);
    mixer.seek(voice, 5);
    then(1000);
    EXPECT_NEAR(mixer.position(voice), 5, 0.05);
    mixer.suspend(true);
    then(1000);
    EXPECT_EQ(heard.back(), 0);
    mixer.suspend(false);
    then(20000);
    EXPECT_NEAR(heard.back(), 0.5f, 1e-3);
    mixer.stop(voice, 0.1f);
    // The fade lasts 0.1 seconds, or 4,800 frames, so after 2,400 about half of the 0.5 is left.
    // The tolerance leaves room for the delay of the limiter.
    then(2400);
    EXPECT_FALSE(mixer.ended(voice));
    EXPECT_NEAR(heard.back(), 0.25f, 0.05f);
    then(4800);
    EXPECT_EQ(heard.back(), 0);
    EXPECT_TRUE(mixer.ended(voice));
    // Begins after the first audible frame: a sound played from its start may jump straight to
    // 0.5, and only later steps count as clicks.
    for (size_t i = block + 1; i < heard.size(); ++i) ASSERT_LT(std::fabs(heard[i] - heard[i - 1]), 0.01f) << i;
}

// Starting in the middle of a sound must not click, even if the voice played a louder sound before.
TEST(SoundMixer, WhatBeginsInItsMiddleDoesNotClick) {
    SoundSample sample(48000, 0);
    fill(sample, [](int) { return 0.5f; });
    SoundMixer mixer;
    const int loud = mixer.start(sample, {});
    mix(mixer, 49000);
    ASSERT_TRUE(mixer.ended(loud));
    const int soft = mixer.start(sample, {.left = 0.1f});
    // The case only arises if the new voice takes the place of the old one, whose louder volume
    // could otherwise linger in it.
    ASSERT_EQ(soft, loud);
    mixer.seek(soft, 0.5);
    const std::vector<float> heard = mix(mixer, 3 * block);
    EXPECT_NEAR(heard.back(), 0.05f, 1e-3);
    // Unlike in the test above, the first audible frame is included, because a start in the middle
    // has to be faded in.
    for (size_t i = 1; i < heard.size(); ++i) ASSERT_LT(std::fabs(heard[i] - heard[i - 1]), 0.01f) << i;
}

TEST(SoundMixer, WaitsForWhatIsNotReady) {
    SoundSample sample(48000, 0);
    fill(sample, [](int) { return 0.5f; });
    sample.ready = 10 * block;
    SoundMixer mixer;
    const int voice = mixer.start(sample, {});
    mix(mixer, 24000);
    // The position is in seconds. Although far more time was mixed, it must not pass the frames
    // that are ready.
    EXPECT_LE(mixer.position(voice) * SoundSample::rate, 10 * block);
    sample.ready = sample.frames;
    mix(mixer, 49000);
    EXPECT_TRUE(mixer.ended(voice));
}
