// The texts that counters and timers on screen make again and again.
#include <benchmark/benchmark.h>

#include "core/shared/DurationText.h"
#include "core/shared/NumberText.h"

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
