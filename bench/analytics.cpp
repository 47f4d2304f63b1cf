// Benchmarks of analytics: time on the main thread, disk space and memory.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "analytics/api/SettingsAnalyticEvents.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "once.h"
#include "outside/Analytics.h"
#include "outside/DeviceMeter.h"
#include "player/full_level.h"
#include "support/allocations.h"

static ObstacleModifiedAnalyticEvent busiestNode(Driver& game) {
    const auto& obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
    return {.ObstacleInstance = *std::ranges::max_element(obstacles, {}, &ObstacleInstance::CurrentTotalDPSApplied)};
}

// Measures the time from publishing the message until its event is handed to the writer thread. With argument 0, the
// player has opted out.
static void analyticsNodeEvent(benchmark::State& state) {
    FullLevel level(22, 90);
    if (!state.range(0)) publish(DataComplianceModifiedAnalyticEvent{DataComplianceStateType::OptedOut});
    const ObstacleModifiedAnalyticEvent change = busiestNode(level);
    const long before = allocations();
    for (auto _ : state) publish(change);
    state.counters["allocations"] = double(allocations() - before) / double(state.iterations());
}
BENCHMARK(analyticsNodeEvent)->Unit(benchmark::kMicrosecond)->Iterations(rounds(1000))->Arg(1)->Arg(0);

// Simulates a week with two hours of play a day and an event every second.
static void analyticsOfAWeek(benchmark::State& state) {
    FullLevel level(22, 90);
    const ObstacleModifiedAnalyticEvent change = busiestNode(level);
    const auto day = [&] {
        for (int second = 0; second < rounds(2 * 3600); ++second) {
            publish(change);
            // Let the writer thread catch up, as it would in real play.
            if (second % 100 == 0) level.service<IAnalytics>().Flush();
        }
        return double(DeviceMeter().Read().UsedBytes);
    };
    const double afterFirstDay = day();
    double afterLastDay = 0, bytes = 0;
    for (auto _ : state) afterLastDay = day();
    for (const auto& file : std::filesystem::directory_iterator(level.dataFolder() + "/analytics"))
        bytes += double(file.file_size());
    state.counters["folder_MB"] = bytes / 1e6;
    state.counters["memory_growth_MB"] = (afterLastDay - afterFirstDay) / 1e6;
}
BENCHMARK(analyticsOfAWeek)->Unit(benchmark::kMillisecond)->Iterations(rounds(6));
