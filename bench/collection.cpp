// Benchmarks of the card collection screen in the full game.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/canvas/button.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/ui/cards/CardCollectionScreen.h"
#include "rewards/ui/cards/CardUI.h"

static CardCollectionScreen& collectionOf(Driver& game) {
    return *game.find(TollmarkPanelIds::HUD).getBelow<CardCollectionScreen>();
}

static void pressCardsTab(Driver& game) { game.find(TollmarkPanelIds::HUD, "Tabs/Cards").getBelow<Button>()->click(); }

// Scrolls from the first card to the last, twice.
static void collectionScrollsDrawn(benchmark::State& state) {
    DrawnGame drawn({.level = 25});
    pressCardsTab(drawn.game);
    drawn.frames(60);
    ScrollView& list = *collectionOf(drawn.game).object().getBelow<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list.setVerticalPosition(1 - float(++frame % 150) / 150);
        drawn.frames();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(collectionScrollsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(300));

// The longest frame from the tap until all tiles are shown. The first time, it includes rendering the images.
static void collectionOpensDrawn(benchmark::State& state, bool isFirst) {
    DrawnGame drawn({.level = 25});
    drawn.frames(30);
    if (!isFirst) {
        pressCardsTab(drawn.game);
        drawn.frames(60);
        drawn.game.back();
        drawn.frames(30);
    }
    for (auto _ : state) state.SetIterationTime(drawn.longestFrame(40, [&] { pressCardsTab(drawn.game); }));
}
BENCHMARK_CAPTURE(collectionOpensDrawn, first, true)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(collectionOpensDrawn, again, false)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

// The full cost of preparing the screen when the first level starts: creating, sorting and filling all tiles. Later
// level starts create none. The work is spread over several frames. The result includes the updates of those frames,
// but no rendering.
static void collectionIsPrepared(benchmark::State& state) {
    Driver game({.level = 25});
    game.frameSeconds = 1. / 60;
    SceneObject& hud = game.find(TollmarkPanelIds::HUD);
    for (auto _ : state) {
        state.PauseTiming();
        SceneObject& screen = spawn("rewards/CardCollectionScreen", hud.scope(), &hud);
        state.ResumeTiming();
        screen.get<CardCollectionScreen>()->OnLevelStarted();
        for (int i = 0; i < 15; ++i) game.frame();
        state.counters["tiles"] = double(screen.allBelow<CardUI>().size());
    }
    game.close();
}
BENCHMARK(collectionIsPrepared)->Unit(benchmark::kMillisecond)->Iterations(rounds(5));
