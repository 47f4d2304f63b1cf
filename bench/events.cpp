// Benchmarks of limited-time events: entering one, opening the event tab, and finding a position on the leaderboard.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/InputService.h"

// Measures the time from the tap on the start button until the event's level accepts touches. The counter `gameSeconds`
// is the same period in game time, which includes the game's own delays.
static void eventIsEntered(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Driver game(eventPlayer());
        game.frameSeconds = 1. / 60;
        openEventTab(game);
        state.ResumeTiming();
        game.tap(TollmarkPanelIds::HUD, "Preview/Start");
        const double tapped = game.time();
        game.waitUntil("the event's level", [] { return InputService::CanTap(); });
        state.PauseTiming();
        state.counters["gameSeconds"] = game.time() - tapped;
        game.close();
        state.ResumeTiming();
    }
}
BENCHMARK(eventIsEntered)->Unit(benchmark::kMillisecond)->Iterations(rounds(3));

// The longest frame while the event tab slides in, in a maximised window. The first opening also draws the tab's
// scenery for the first time.
static void eventTabOpens(benchmark::State& state, bool isFirst) {
    DrawnGame drawn(eventPlayer(sorbetOpens), Device::Kind::Offscreen, 1920, 1080);
    drawn.frames(60);
    if (!isFirst) {
        openEventTab(drawn.game);
        drawn.frames(30);
        drawn.game.backToLevel();
        drawn.frames(30);
    }
    for (auto _ : state)
        state.SetIterationTime(drawn.longestFrame(30, [] { publish(LTEScreenOpenEvent{.ForceShow = true}); }));
}
BENCHMARK_CAPTURE(eventTabOpens, first, true)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(eventTabOpens, again, false)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

// The worst case of finding a position on the leaderboard: the far end of a bracket with 250 positions.
static void leaderboardPlace(benchmark::State& state) {
    Game game;
    const auto& field = *Asset<LocalLeaderboardProfileSettings>("settings/events/lte/opponents/KeenOpponents");
    for (auto _ : state) benchmark::DoNotOptimize(field.GetPositionWithScores(0.5f, 1));
}
BENCHMARK(leaderboardPlace)->Unit(benchmark::kMicrosecond);
