#include <benchmark/benchmark.h>

#include "core/config/ConfigService.h"
#include "debug/simulated_run.h"

// Simulates the first hour of a level that takes longer than that.
static void simulatedHour(benchmark::State& state) {
    Driver game({.level = 20});
    game.service<ConfigService>().GetGlobalConfig<SimulatorSettings>().MaxLevelPlayTimeHours = 1;
    for (auto _ : state) {
        if (SimulatedRun(game).status == 0) state.SkipWithError("The level was over before the hour");
    }
    game.close();
}
BENCHMARK(simulatedHour)->Unit(benchmark::kMillisecond)->Iterations(1);
