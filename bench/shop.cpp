// Benchmarks of the shop screen in the full game, with all its sections.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "shop/ui/ShopScreen.h"
#include "support/allocations.h"
#include "ui/lists/PinnedHeaders.h"

static ShopScreen& shopOf(Driver& game) { return *game.find(TollmarkPanelIds::HUD).getBelow<ShopScreen>(); }

// Scrolls from the first card to the last, twice.
static void shopScrollsDrawn(benchmark::State& state) {
    DrawnGame drawn({.level = 12});
    publish(UIShowShopEvent());
    drawn.frames(60);
    ScrollView& list = *shopOf(drawn.game).object().getBelow<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list.setVerticalPosition(1 - float(++frame % 150) / 150);
        drawn.frames();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(shopScrollsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(300));

// One scroll step, including the update of the pinned headers.
static void shopHeaders(benchmark::State& state) {
    Driver game({.level = 12});
    publish(UIShowShopEvent());
    game.wait(1);
    ScrollView& list = *shopOf(game).object().getBelow<ScrollView>();
    PinnedHeaders& headers = *list.object().get<PinnedHeaders>();
    int step = 0;
    const auto before = allocations();
    for (auto _ : state) {
        list.setVerticalPosition(float(++step % 150) / 150);
        headers.UI_UpdateHeaders();
    }
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(shopHeaders)->Unit(benchmark::kMicrosecond)->Iterations(rounds(3000));

// The full cost of preparing the shop when the first level starts. Later level starts reuse most of the cards.
static void shopIsBuilt(benchmark::State& state) {
    Driver game({.level = 12});
    SceneObject& hud = game.find(TollmarkPanelIds::HUD);
    for (auto _ : state) {
        state.PauseTiming();
        SceneObject& screen = spawn("shop/ShopScreen", hud.scope(), &hud);
        state.ResumeTiming();
        screen.get<ShopScreen>()->OnLevelStarted();
    }
    game.close();
}
BENCHMARK(shopIsBuilt)->Unit(benchmark::kMillisecond)->Iterations(rounds(5));
