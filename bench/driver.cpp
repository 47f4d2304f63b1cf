// What every flow test pays: a real start, and the checks at its end.
#include <benchmark/benchmark.h>

#include "once.h"
#include "support/driver.h"

static void driverStart(benchmark::State& state) {
    for (auto _ : state) Driver game({.level = int(state.range(0))});
}
BENCHMARK(driverStart)->Unit(benchmark::kMillisecond)->Arg(1)->Arg(20)->Iterations(rounds(20));
