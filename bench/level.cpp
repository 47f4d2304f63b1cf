// The whole game: the frames of a full level, a night away, and an hour of play.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "core/time/TimeMessages.h"
#include "player/full_level.h"
#include "player/greedy_player.h"
#include "support/allocations.h"

static void levelFrame(benchmark::State& state) {
    const TemporaryFolder data;
    FullLevel level(data, 22, 90);
    std::vector<double> microseconds;
    microseconds.reserve(size_t(state.max_iterations));
    const long before = allocations();
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        level.game.frame(1.0 / 60);
        microseconds.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
    }
    const long allocated = allocations() - before;
    std::ranges::sort(microseconds);
    state.counters["median_us"] = microseconds[microseconds.size() / 2];
    state.counters["allocations"] = double(allocated);
    state.counters["obstacles"] = double(level.obstacles());
}
BENCHMARK(levelFrame)->Unit(benchmark::kMicrosecond)->Iterations(60 * 60);

static void nightAway(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const TemporaryFolder data;
            FullLevel level(data, 9, 15);
            const size_t before = level.obstacles();
            state.ResumeTiming();
            publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
            level.game.frame(1.0 / 60);
            state.PauseTiming();
            state.counters["obstacles"] = double(before);
            state.counters["broken"] = double(before - level.obstacles());
        }
        state.ResumeTiming();
    }
}
BENCHMARK(nightAway)->Unit(benchmark::kMillisecond)->Iterations(20);

static void greedyHour(benchmark::State& state) {
    const TemporaryFolder data;
    StartedGame game(data);
    game.start();
    GreedyPlayer player(game);
    for (auto _ : state)
        for (const double end = game.game.time() + 3600; game.game.time() < end;) player.act();
    state.counters["hired"] = player.workers.CurrentWorkforceData()->TotalWorkersSpawned;
}
BENCHMARK(greedyHour)->Unit(benchmark::kSecond)->Iterations(1);
