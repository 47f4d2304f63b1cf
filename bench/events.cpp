// Limited-time events in the real game.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/InputService.h"

// From the tap on the start button until the event's level takes touches: the work, and the game's own waits.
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

// The longest frame while the tab slides in, once it has been open before.
static void eventTabReopens(benchmark::State& state) {
    DrawnGame drawn(eventPlayer(sorbetOpens));
    openEventTab(drawn.game);
    drawn.frames(30);
    for (auto _ : state) {
        drawn.game.backToLevel();
        drawn.frames(30);
        state.SetIterationTime(drawn.longestFrame(30, [] { publish(LTEScreenOpenEvent{.ForceShow = true}); }));
    }
}
BENCHMARK(eventTabReopens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(rounds(3));

// The dearest one: at the far end of a bracket of 250 places.
static void leaderboardPlace(benchmark::State& state) {
    Game game;
    const auto& field = *Asset<LocalLeaderboardProfileSettings>("settings/events/lte/opponents/KeenOpponents");
    for (auto _ : state) benchmark::DoNotOptimize(field.GetPositionWithScores(0.5f, 1));
}
BENCHMARK(leaderboardPlace)->Unit(benchmark::kMicrosecond);
