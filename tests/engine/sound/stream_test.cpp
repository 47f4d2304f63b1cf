#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/game.h"
#include "engine/sound/library.h"
#include "engine/sound/synth_thread.h"

// An eleven-second loop of three notes, which ring on past the loop's end.
static constexpr const char* tune = R"({"events": {"event:/Tune": {"sounds": [{
    "bar": 11, "loop": true, "reverbSeconds": 2, "notes": {"bell": "c5 . . e . . . . . . g"}}]}},
    "instruments": {"bell": {"decay": 3, "volume": 0.2, "reverb": 0.3}}})";

class SoundStream : public testing::Test {
protected:
    SoundStream() {
        Json json;
        std::string error;
        EXPECT_TRUE(Json::parse(tune, json, error)) << error;
        library.add("tune", json);
        event = library.loadedEvents()[0];
    }
    static std::vector<float> hear(ScoreSynth& synth, int seconds) {
        SoundMixer mixer;
        mixer.start(*synth.sample(), {});
        std::vector<float> stereo(size_t(seconds) * SoundSample::rate * 2);
        for (int second = 0; second < seconds; ++second) {
            while (!synth.ended() && !synth.isAhead()) synth.render();
            mixer.mix(&stereo[size_t(second) * SoundSample::rate * 2], SoundSample::rate);
        }
        return stereo;
    }

    Game game;
    SoundLibrary library{nullptr};
    LoadedSoundEvent* event;
};

TEST_F(SoundStream, SoundsLikeALoopThatIsWholeInMemory) {
    ScoreSynth whole = library.makeSynth(*event, 0), stream = library.makeStreamSynth(*event, 0, 0);
    EXPECT_LT(stream.sample()->frames, whole.sample()->frames);
    const std::vector<float> expected = hear(whole, 40), heard = hear(stream, 40);
    for (size_t i = 0; i < heard.size(); ++i) ASSERT_NEAR(heard[i], expected[i], 1e-3) << i / 2;
}

TEST_F(SoundStream, BeginsWhereItIsTold) {
    ScoreSynth whole = library.makeSynth(*event, 0), stream = library.makeStreamSynth(*event, 0, 9);
    const std::vector<float> expected = hear(whole, 12), heard = hear(stream, 3);
    // `from` and `to` are in tenths of a second
    const auto loudness = [](const std::vector<float>& sound, int from, int to) {
        double sum = 0;
        for (int i = from * 9600; i < to * 9600; ++i) sum += sound[size_t(i)] * sound[size_t(i)];
        return std::sqrt(sum);
    };
    // silent until the first note: earlier notes do not ring on
    EXPECT_LT(loudness(heard, 0, 9), 1e-3);
    EXPECT_NEAR(loudness(heard, 10, 19), loudness(expected, 100, 109), 0.5);
}

TEST_F(SoundStream, EndsWhenNobodyHearsItAnyMore) {
    SoundSynthThread synthThread;
    const auto begin = [&] {
        auto synth = std::make_unique<ScoreSynth>(library.makeStreamSynth(*event, 0, 0));
        const std::shared_ptr<SoundSample> sample = synth->sample();
        synthThread.add(std::move(synth));
        synthThread.wait();
        return sample;
    };
    const std::weak_ptr<SoundSample> first = begin();
    const std::shared_ptr<SoundSample> second = begin();
    EXPECT_TRUE(first.expired());
    EXPECT_GT(second->ready, 5 * SoundSample::rate);
}
