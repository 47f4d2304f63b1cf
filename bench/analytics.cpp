// What analytics cost the main thread, and the disk.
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

// From the message until its event is handed to the thread that writes the file. With 0, the player has not consented.
static void analyticsNodeEvent(benchmark::State& state) {
    FullLevel level(22, 90);
    if (!state.range(0)) publish(DataComplianceModifiedAnalyticEvent{DataComplianceStateType::OptedOut});
    const ObstacleModifiedAnalyticEvent change = busiestNode(level);
    const long before = allocations();
    for (auto _ : state) publish(change);
    state.counters["allocations"] = double(allocations() - before) / double(state.iterations());
}
BENCHMARK(analyticsNodeEvent)->Unit(benchmark::kMicrosecond)->Iterations(rounds(1000))->Arg(1)->Arg(0);

// A week of two hours a day, with an event every second.
static void analyticsOfAWeek(benchmark::State& state) {
    FullLevel level(22, 90);
    const ObstacleModifiedAnalyticEvent change = busiestNode(level);
    const auto day = [&] {
        for (int second = 0; second < rounds(2 * 3600); ++second) {
            publish(change);
            if (second % 100 == 0) level.service<IAnalytics>().Flush();  // in play, the thread has written by then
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
