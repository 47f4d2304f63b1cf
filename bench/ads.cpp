// Benchmarks of the king (Vize Dozid) and of income boosts.
#include <benchmark/benchmark.h>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "hud/api/HudPanelIds.h"
#include "level/workers/WorkerAutoPlacement.h"
#include "longest.h"
#include "once.h"
#include "player/full_level.h"
#include "support/allocations.h"

static void replayOfEightHours(benchmark::State& state) {
    constexpr PanelID replay = TollmarkPanelIds::POPUP_VIZEDOZID_TIMECATCHUP;
    FullLevel level(22, 25);
    publish(GrantVizeDozidEvent{600});
    level.close();
    level.launch(TimeSpan::FromHours(8));
    level.waitFor(replay);
    Longest frame;
    for (auto _ : state) {
        while (level.shows(replay)) frame.time([&] { level.frame(); });
    }
    state.counters["longest_frame_ms"] = frame.seconds * 1000;
}
BENCHMARK(replayOfEightHours)->Unit(benchmark::kMillisecond)->Iterations(1);

static void allFreePlaces(benchmark::State& state) {
    FullLevel level(22, 90);
    const auto& placement = level.service<WorkerAutoPlacement>();
    for (auto _ : state) benchmark::DoNotOptimize(placement.GetAllAvailableTargets());
}
BENCHMARK(allFreePlaces)->Unit(benchmark::kMicrosecond);

// The difference from levelFrame, in level.cpp, is the cost of the king and the income boost.
static void boostedLevelFrame(benchmark::State& state) {
    FullLevel level(22, 90);
    publish(GrantVizeDozidEvent{600});
    for (int i = 0; i < 3; ++i) level.service<IncomeBoostsService>().AddBoost();
    level.wait(20);
    const long before = allocations();
    for (auto _ : state) level.frame();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(boostedLevelFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 30));

static void boostPanelFrame(benchmark::State& state) {
    Driver game({.level = 10});
    game.frameSeconds = 1.0 / 60;
    game.backToLevel();
    publish(GrantVizeDozidEvent{630});
    game.service<IncomeBoostsService>().AddBoost(IncomeBoostTypes::WatchAd_FactoryIncomeBoost, 2, 150, 180, true);
    game.tap(TollmarkPanelIds::HUD, "IncomeBoost");
    game.wait(6);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(boostPanelFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 10));
