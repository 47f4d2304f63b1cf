// The whole game: the frames of a full level, a night away, and an hour of play.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "core/time/TimeMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/layout/LevelLayout.h"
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

// The longest level with all its floating views, while its five buildings pay.
static void lastLevelFrame(benchmark::State& state) {
    Driver game({.level = 30});
    for (int i = 0; i < 30; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None,
                                                              {i % 7, i / 7 % 2 - 2 + i / 14 * 9}, -1, true);
    auto& buildings = game.service<IncomeGeneratorFactory>();
    for (const GridObject& building : Asset<LevelLayout>("Level30")->IncomeGenerators)
        game.service<ObstacleFactory>().DestroyObstacle(building.IdPos);
    game.wait(1);
    publish(GlobalActivationEvent());
    game.frameSeconds = 1.0 / 60;
    game.wait(20);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["allocations"] = double(allocations() - before);
    state.counters["buildings"] = buildings.GetNumUnlockedIncomeGenerators();
}
BENCHMARK(lastLevelFrame)->Unit(benchmark::kMicrosecond)->Iterations(60 * 60);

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
