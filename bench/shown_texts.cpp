// Benchmarks of text formatting and localisation.
#include <benchmark/benchmark.h>

#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "engine/base/game.h"
#include "localisation/LocManager.h"

static void amount(benchmark::State& state) {
    double gold = 1234;
    for (auto _ : state) benchmark::DoNotOptimize(ToAbbreviatedString(gold = gold < 1e40 ? gold * 1.01 : 1234));
}
BENCHMARK(amount);

static void remainingTime(benchmark::State& state) {
    float seconds = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(GetFormattedTimeFromSeconds(seconds = seconds < 1e7f ? seconds + 977 : 0));
}
BENCHMARK(remainingTime);

static void localisedText(benchmark::State& state) {
    const Game game;
    const LocStruct request(LocID("Race_PointsMissing_ucfaryj"), {"12"});
    for (auto _ : state) benchmark::DoNotOptimize(LocManager::GetTextViaLocHashID(request, LocLanguages::German));
}
BENCHMARK(localisedText);

static void readTables(benchmark::State& state) {
    const Game game;
    for (auto _ : state) LocManager::ReadTables();
}
BENCHMARK(readTables)->Unit(benchmark::kMicrosecond);
