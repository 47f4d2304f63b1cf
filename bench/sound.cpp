#include <benchmark/benchmark.h>

#include "engine/base/game.h"
#include "engine/data/content.h"
#include "engine/sound/library.h"

// Mixes one second of audio from 32 voices. Half of them are pitch-shifted, like many one-shots.
static void mix32Voices(benchmark::State& state) {
    SoundSample sample(SoundSample::rate, SoundSample::rate);
    for (int i = 0; i < sample.frames; ++i) sample.write(i, 0.01f * float(i % 100), 0.01f * float(i % 50));
    sample.ready = sample.frames;
    SoundMixer mixer;
    for (int i = 0; i < 32; ++i) mixer.start(sample, {.speed = i % 2 ? 1 : 1.03f});
    std::vector<float> second(SoundSample::rate * 2);
    for (auto _ : state) mixer.mix(second.data(), SoundSample::rate);
}
BENCHMARK(mix32Voices)->Unit(benchmark::kMillisecond);

// Synthesises a whole tune. In the game, a separate thread does this during playback.
static void workOutMusic(benchmark::State& state) {
    Game game;
    SoundLibrary library(nullptr);
    for (const char* address : {"sounds/common", "sounds/music"}) {
        Json json;
        ContentFiles::readJson(address, json);
        library.add(address, json);
    }
    for (auto _ : state) {
        ScoreSynth synth = library.makeSynth(*library.find(SoundId("event:/Music/Quarry")), 0);
        while (!synth.ended()) synth.render();
    }
}
BENCHMARK(workOutMusic)->Unit(benchmark::kMillisecond);

static void readBanks(benchmark::State& state) {
    Game game;
    for (auto _ : state) {
        SoundLibrary library(nullptr);
        for (const char* address : {"sounds/common", "sounds/interface", "sounds/quarry", "sounds/music"}) {
            Json json;
            ContentFiles::readJson(address, json);
            library.add(address, json);
        }
    }
}
BENCHMARK(readBanks)->Unit(benchmark::kMillisecond);
