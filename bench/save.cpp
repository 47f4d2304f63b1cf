// Benchmarks serialising and deserialising a large save.
#include <benchmark/benchmark.h>

#include "core/save/data/SaveData.h"
#include "core/save/data/full_save.h"

static const JsonReadOptions options{"PlayerData.dat", false};

static const std::string& richSave() {
    static const std::string text = fullJson(typeOf<SaveData>(), 24).write();
    return text;
}

static void writeSave(benchmark::State& state) {
    SaveData save;
    if (!fromJson(save, richSave(), options)) state.SkipWithError("the save cannot be read");
    for (auto _ : state) benchmark::DoNotOptimize(toJson(save).write());
    state.counters["KB"] = double(richSave().size()) / 1000;
}

static void readSave(benchmark::State& state) {
    for (auto _ : state) {
        SaveData save;
        fromJson(save, richSave(), options);
        benchmark::DoNotOptimize(save);
    }
    state.counters["KB"] = double(richSave().size()) / 1000;
}

BENCHMARK(writeSave)->Unit(benchmark::kMicrosecond);
BENCHMARK(readSave)->Unit(benchmark::kMicrosecond);
