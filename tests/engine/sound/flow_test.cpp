/*
 * Compares a looped tune that is rendered whole with the same tune as a flow, which is rendered
 * bit by bit into a shorter sample while a mixer plays it. The fixture reads the tune from JSON
 * into a library and keeps its only source; hear() then alternates between rendering and mixing.
 * The last test hands flows to a workshop instead and checks when it lets go of them.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/game.h"
#include "engine/sound/library.h"
#include "engine/sound/workshop.h"

// Three notes that ring on over the seam, eleven seconds of them.
static constexpr const char* tune = R"({"events": {"event:/Tune": {"sounds": [{
    "bar": 11, "loop": true, "reverbSeconds": 2, "notes": {"bell": "c5 . . e . . . . . . g"}}]}},
    "voices": {"bell": {"decay": 3, "volume": 0.2, "reverb": 0.3}}})";

class SoundFlow : public testing::Test {
protected:
    SoundFlow() {
        Json json;
        std::string error;
        EXPECT_TRUE(Json::parse(tune, json, error)) << error;
        library.add("tune", json);
        source = library.sources()[0];
    }
    static std::vector<float> hear(SoundPerformance& performance, int seconds) {
        SoundMixer mixer;
        mixer.start(*performance.sample(), {});
        std::vector<float> stereo(size_t(seconds) * SoundSample::rate * 2);
        // Rendering runs ahead before each second is mixed, so the mixer does not have to wait for
        // frames that are not ready, and a flow does not overwrite what is still to be heard.
        for (int second = 0; second < seconds; ++second) {
            while (!performance.ended() && !performance.isAhead()) performance.playOn();
            mixer.mix(&stereo[size_t(second) * SoundSample::rate * 2], SoundSample::rate);
        }
        return stereo;
    }

    Game game;
    SoundLibrary library{nullptr};
    SoundSource* source;
};

TEST_F(SoundFlow, SoundsLikeALoopThatIsWholeInMemory) {
    SoundPerformance whole = library.perform(*source, 0), flow = library.flow(*source, 0, 0);
    EXPECT_LT(flow.sample()->frames, whole.sample()->frames);
    // Forty seconds cross the seam of the eleven-second loop three times, at 11, 22 and 33.
    const std::vector<float> expected = hear(whole, 40), heard = hear(flow, 40);
    for (size_t i = 0; i < heard.size(); ++i) ASSERT_NEAR(heard[i], expected[i], 1e-3) << i / 2;
}

TEST_F(SoundFlow, BeginsWhereItIsTold) {
    SoundPerformance whole = library.perform(*source, 0), flow = library.flow(*source, 0, 9);
    const std::vector<float> expected = hear(whole, 12), heard = hear(flow, 3);
    const auto loudness = [](const std::vector<float>& sound, int from, int to) {  // in tenths of a second
        double sum = 0;
        for (int i = from * 9600; i < to * 9600; ++i) sum += sound[size_t(i)] * sound[size_t(i)];
        return std::sqrt(sum);
    };
    // The notes begin at seconds 0, 3 and 10, so a flow from second 9 is silent until its first
    // second is over.
    EXPECT_LT(loudness(heard, 0, 9), 1e-3);  // nothing rings yet
    // Second 1 of the flow is second 10 of the whole, where the last note begins. The whole may
    // still carry the ringing of earlier notes, hence the wide tolerance.
    EXPECT_NEAR(loudness(heard, 10, 19), loudness(expected, 100, 109), 0.5);
}

TEST_F(SoundFlow, EndsWhenNobodyHearsItAnyMore) {
    SoundWorkshop workshop;
    const auto begin = [&] {
        auto performance = std::make_unique<SoundPerformance>(library.flow(*source, 0, 0));
        // Fetched before the move below, which leaves performance empty.
        const std::shared_ptr<SoundSample> sample = performance->sample();
        workshop.add(std::move(performance));
        workshop.wait();
        return sample;
    };
    // The returned pointer is gone at the end of this line, so nobody but the workshop can still
    // hold the sample. It must have dropped it by the time the second one is added and waited for.
    const std::weak_ptr<SoundSample> first = begin();
    const std::shared_ptr<SoundSample> second = begin();
    EXPECT_TRUE(first.expired());
    EXPECT_GT(second->ready, 5 * SoundSample::rate);
}
