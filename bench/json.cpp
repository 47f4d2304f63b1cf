// Compares our JSON code with nlohmann-json, on a 200 KB document that resembles a save.
#include "engine/data/json.h"

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

static Json makeSave() {
    Json save = Json::object();
    save.set("Version", 12);
    save.set("Name", "Grüße 🍬");
    Json& workers = save.set("Workers", Json::list());
    for (int i = 0; i < 1300; ++i) {
        Json& worker = workers.add(Json::object());
        worker.set("Id", i);
        worker.set("Name", "Worker " + std::to_string(i));
        worker.set("LastActive", 1700000000000000000 + i * 1234567);
        worker.set("Progress", i / 7.0);
        worker.set("IsActive", i % 3 == 0);
        Json& target = worker.set("TargetPos", Json::object());
        target.set("x", i % 9);
        target.set("y", i / 9);
        worker.set("Bonus", nullptr);
    }
    return save;
}

static void countBytes(benchmark::State& state, const std::string& text) {
    state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
    state.counters["KB"] = double(text.size()) / 1000;
}

static void readOurs(benchmark::State& state) {
    const std::string text = makeSave().write();
    for (auto _ : state) {
        Json json;
        std::string error;
        if (!Json::parse(text, json, error)) state.SkipWithError(error.c_str());
        benchmark::DoNotOptimize(json);
    }
    countBytes(state, text);
}

static void writeOurs(benchmark::State& state) {
    const Json json = makeSave();
    for (auto _ : state) benchmark::DoNotOptimize(json.write());
    countBytes(state, json.write());
}

template <class Library>
static void readLibrary(benchmark::State& state) {
    const std::string text = makeSave().write();
    for (auto _ : state) benchmark::DoNotOptimize(Library::parse(text));
    countBytes(state, text);
}

template <class Library>
static void writeLibrary(benchmark::State& state) {
    const std::string text = makeSave().write();
    const Library json = Library::parse(text);
    for (auto _ : state) benchmark::DoNotOptimize(json.dump());
    countBytes(state, text);
}

BENCHMARK(readOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(readLibrary<nlohmann::ordered_json>)->Unit(benchmark::kMicrosecond);
BENCHMARK(readLibrary<nlohmann::json>)->Unit(benchmark::kMicrosecond);
BENCHMARK(writeOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(writeLibrary<nlohmann::ordered_json>)->Unit(benchmark::kMicrosecond);
BENCHMARK(writeLibrary<nlohmann::json>)->Unit(benchmark::kMicrosecond);
