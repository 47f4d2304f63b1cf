// Benchmarks of the obstacles in a large level with many workers: eight hours of offline progress, and regular updates.
#include <benchmark/benchmark.h>

#include "core/time/TimeMessages.h"
#include "level/level_game.h"
#include "once.h"
#include "support/allocations.h"

// Adds 60 obstacles and 30 workers, three to an obstacle. Workers whose obstacle breaks go to the next untouched one.
static void fill(ObstaclesGame& game, double health) {
    game.settings.blockHpDefinitions = {{health}};
    for (int i = 0; i < 60; ++i) game.add({i % 7, i / 7});
    game.load();
    for (int i = 10; i < 60; ++i) game.workers->next.push_back({i % 7, i / 7});
    for (int i = 0; i < 30; ++i) game.workers->add({i / 3 % 7, i / 3 / 7}, 1 + i % 5);
}

static void eightHoursAway(benchmark::State& state) {
    size_t broken = 0;
    for (auto _ : state) {
        state.PauseTiming();
        {
            const TemporaryFolder data;
            ObstaclesGame game(data);
            fill(game, 30000);  // low enough that all obstacles break within eight hours
            game.pass(0.2);
            state.ResumeTiming();
            publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
            state.PauseTiming();
            broken = game.save->DestroyedObstacles.size();
        }
        state.ResumeTiming();
    }
    state.counters["broken"] = double(broken);
}
BENCHMARK(eightHoursAway)->Unit(benchmark::kMillisecond)->Iterations(rounds(20));

static void updateObstacles(benchmark::State& state) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    fill(game, 1e30);
    game.pass(1);
    const long before = allocations();
    for (auto _ : state) game.time().Tick();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(updateObstacles)->Unit(benchmark::kMicrosecond);
