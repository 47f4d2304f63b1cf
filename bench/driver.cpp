// Benchmarks the overhead of every flow test: a real startup, and the checks at the end.
#include <benchmark/benchmark.h>

#include "once.h"
#include "support/driver.h"

static void driverStart(benchmark::State& state) {
    for (auto _ : state) Driver game({.level = int(state.range(0))});
}
BENCHMARK(driverStart)->Unit(benchmark::kMillisecond)->Arg(1)->Arg(20)->Iterations(rounds(20));
