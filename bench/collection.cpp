// The collection of cards in the real game, without drawing.
#include <benchmark/benchmark.h>

#include "engine/canvas/scroll_view.h"
#include "rewards/ui/cards/CardCollectionScreen.h"
#include "support/driver.h"
#include "ui/TollmarkPanelIds.h"

static CardCollectionScreen& collectionOf(Driver& game) {
    return *game.find(TollmarkPanelIds::HUD).getBelow<CardCollectionScreen>();
}

static void collectionScrolls(benchmark::State& state) {
    Driver game({.level = 25});
    game.tap(TollmarkPanelIds::HUD, "Tabs/Cards");
    game.wait(2);
    ScrollView& list = *collectionOf(game).object().getBelow<ScrollView>();
    game.frameSeconds = 1.0 / 60;
    int frame = 0;
    for (auto _ : state) {
        list.setVerticalPosition(1 - float(++frame % 200) / 200);
        game.frame();
    }
}
BENCHMARK(collectionScrolls)->Unit(benchmark::kMicrosecond)->Iterations(600);

// The longest frame of its tab: one that must sort and fill all tiles as it opens, which a level's start else does.
static void collectionIsRebuiltAndOpens(benchmark::State& state) {
    Driver game({.level = 25});
    game.tap(TollmarkPanelIds::HUD, "Tabs/Cards");
    game.wait(2);
    CardCollectionScreen& screen = collectionOf(game);
    for (auto _ : state) {
        screen.OnLevelStarted();
        screen.OnEnter();
        game.frame();
    }
}
BENCHMARK(collectionIsRebuiltAndOpens)->Unit(benchmark::kMillisecond)->Iterations(20);
