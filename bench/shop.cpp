// The shop's screen in the real game, with all its sections.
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

// From the first card to the last, twice.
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

// One step of scrolling, with the headers' answer to it.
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

// All that the first level's start spends on it. Later starts make no cards.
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
