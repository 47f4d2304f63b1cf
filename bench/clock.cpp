// Benchmarks a tick of the game clock with 1,000 batched callbacks and 200 listeners, far more than a level has.
#include <benchmark/benchmark.h>

#include "core/services_game.h"
#include "support/allocations.h"

static void tickClock(benchmark::State& state) {
    struct Level : LivingObject {
        explicit Level(TimeService& time) {
            for (int i = 0; i < 1000; ++i) time.AddBatchTick(callback(&Level::Count));
            for (int i = 0; i < 200; ++i) on(time.OnUpdate, &Level::Count);
            time.StartTickOnUpdate();
        }
        ~Level() override { end(); }
        void Count() { ++calls; }
        long calls = 0;
    };
    TemporaryFolder data;
    ServicesGame game(data);
    Level level(game.time());
    const long before = allocations();
    for (auto _ : state) game.time().Tick();
    state.counters["allocations"] = double(allocations() - before);
    state.counters["calls"] = benchmark::Counter(double(level.calls), benchmark::Counter::kAvgIterations);
}
BENCHMARK(tickClock);
