// Benchmarks of the whole game: frames of a full level, offline progress, changing level, and hours of play.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/time/TimeMessages.h"
#include "drawn_game.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/layout/LevelLayout.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/mini_game_player.h"
#include "player/campaign.h"
#include "player/full_level.h"
#include "player/greedy_player.h"
#include "presentation/input/InputService.h"
#include "rewards/ui/screen/reward_screen.h"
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
BENCHMARK(levelFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 60));

// Puts thirty workers into the last level, and starts its five buildings.
static void fillLastLevel(Driver& game) {
    for (int i = 0; i < 30; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None,
                                                              {i % 7, i / 7 % 2 - 2 + i / 14 * 9}, -1, true);
    for (const GridObject& building : Asset<LevelLayout>("levels/main/Level30")->IncomeGenerators)
        game.service<ObstacleFactory>().DestroyObstacle(building.IdPos);
    game.wait(1);
    publish(GlobalActivationEvent());
    game.frameSeconds = 1.0 / 60;
    game.wait(20);
}

static void lastLevelFrame(benchmark::State& state) {
    Driver game({.level = 30});
    fillLastLevel(game);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["allocations"] = double(allocations() - before);
    state.counters["buildings"] = game.service<IncomeGeneratorFactory>().GetNumUnlockedIncomeGenerators();
}
BENCHMARK(lastLevelFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 60));

static void lastLevelDrawn(benchmark::State& state) {
    DrawnGame drawn({.level = 30});
    Driver& game = drawn.game;
    fillLastLevel(game);
    game.lookAt({3, 0, 3});  // shows workers, buildings and a gate
    ModelView::awaitAll();
    const auto begin = std::chrono::steady_clock::now();
    drawn.frames(60);
    // If frames are slow, the game soon lowers the world's resolution. Wait until it has.
    if (std::chrono::steady_clock::now() - begin > std::chrono::milliseconds(900)) drawn.frames(rounds(300));
    for (auto _ : state) drawn.frames();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["workers"] = game.service<WorkerFactory>().TotalActiveWorkers();
}
BENCHMARK(lastLevelDrawn)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(rounds(300))
    ->MeasureProcessCPUTime()
    ->UseRealTime();

// Returns how many seconds a player waits at 60 FPS until `hasCome` returns true. A faster frame counts as 1/60 s.
static double secondsUntil(Driver& game, const std::function<bool()>& hasCome) {
    game.frameSeconds = 1.0 / 60;
    double waited = 0;
    while (!hasCome()) {
        if (waited > 30) game.fail("The next mode does not come");
        const auto begin = std::chrono::steady_clock::now();
        game.frame();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        waited += std::max(taken.count(), game.frameSeconds);
    }
    return waited;
}

// There is a mini-game between two levels, so the player waits twice: from the end of the celebration to the mini-game,
// and from the end of the mini-game until the next level accepts touches. The result is the second wait. The first one
// is reported as a counter. Nothing is rendered.
static void nextLevel(benchmark::State& state) {
    using namespace TollmarkPanelIds;
    for (auto _ : state) {
        Driver game({.level = 29});
        const auto& celebrated = game.record<LoadMiniGameEvent>();
        const auto& ended = game.record<ActiveScopeDisposedEvent>();
        publish(GateOpenedEvent{.IsFinalGate = true});
        game.waitUntil("the celebration's end", [&] { return !celebrated.empty(); });
        state.counters["to_mini_game_s"] = secondsUntil(game, [&] { return game.shows(MINIGAME_JUBBLEDROP_HUD); });
        waitForBoard(game).BallsRemaining = 1;
        pourAllAt(game, 0);
        game.tap(MINIGAME_JUBBLEDROP_HUD, "Continue");
        tapThroughRewards(game);
        game.waitUntil("the mini-game's end", [&] { return ended.size() == 2; });
        state.SetIterationTime(secondsUntil(game, [&] {
            return game.shows(TollmarkPanelIds::HUD) && !game.shows(SPLASH_SCREEN) &&
                   *InputService::BlockTouchInputs == 0;
        }));
    }
}
BENCHMARK(nextLevel)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(rounds(3));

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
BENCHMARK(nightAway)->Unit(benchmark::kMillisecond)->Iterations(rounds(20));

static void greedyHour(benchmark::State& state) {
    Driver game;
    GreedyPlayer player(game);
    for (auto _ : state)
        for (const double end = game.time() + rounds(3600); game.time() < end;) player.act();
    state.counters["hired"] = player.workers().CurrentWorkforceData()->TotalWorkersSpawned;
}
BENCHMARK(greedyHour)->Unit(benchmark::kSecond)->Iterations(1);

static void greedyCampaign(benchmark::State& state) {
    Driver game({.isNew = true});
    double played = 0;
    for (auto _ : state) {
        for (int level = 1; level <= rounds(levelsOfCampaign()); ++level) {
            const LevelPace pace = playLevel(game);
            std::puts(pace.text().c_str());
            played += pace.seconds();
        }
    }
    state.counters["hours_played"] = played / 3600;
}
BENCHMARK(greedyCampaign)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();

// Measures redrawing all static objects, which happens when a level starts or its light changes.
static void levelDrawnAnew(benchmark::State& state) {
    DrawnGame drawn({.level = 6});
    drawn.frames(60);
    WorldView& view = *findAll<WorldView>().front();
    for (auto _ : state) {
        view.light.key.r += 1e-5f;
        drawn.frames();
    }
}
BENCHMARK(levelDrawnAnew)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(60));
