// The whole game: the frames of a full level, a night away, and an hour of play.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "core/time/TimeMessages.h"
#include "player/full_level.h"
#include "player/greedy_player.h"
#include "support/allocations.h"

static void levelFrame(benchmark::State& state) {
    FullLevel level(22, 90);
    std::vector<double> microseconds;
    microseconds.reserve(size_t(state.max_iterations));
    const long before = allocations();
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        level.frame();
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
            FullLevel level(9, 15);
            const size_t before = level.obstacles();
            state.ResumeTiming();
            publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
            level.frame();
            state.PauseTiming();
            state.counters["obstacles"] = double(before);
            state.counters["broken"] = double(before - level.obstacles());
        }
        state.ResumeTiming();
    }
}
BENCHMARK(nightAway)->Unit(benchmark::kMillisecond)->Iterations(20);

static void greedyHour(benchmark::State& state) {
    Driver game;
    GreedyPlayer player(game);
    for (auto _ : state)
        for (const double end = game.time() + 3600; game.time() < end;) player.act();
    state.counters["hired"] = player.workers().CurrentWorkforceData()->TotalWorkersSpawned;
}
BENCHMARK(greedyHour)->Unit(benchmark::kSecond)->Iterations(1);
