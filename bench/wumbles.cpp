// Benchmarks of the Wumbles tab and info popup, and of a level with five Wumbles.
#include <benchmark/benchmark.h>

#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "drawn_game.h"
#include "engine/canvas/button.h"
#include "engine/canvas/scroll_view.h"
#include "hud/api/HudPanelIds.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

static Player ownerOfAllWumbles() {
    std::vector<MetaWumbleSaveData> held;
    for (int id = 1501; id <= 1511; ++id) held.push_back({id, 4, 3});
    return wumbles::player(28, held, 500);
}

static void pressWumblesTab(Driver& game) {
    game.find(TollmarkPanelIds::HUD, "Tabs/Wumbles").getBelow<Button>()->click();
}
static void showTuppet(Driver&) { publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = wumbles::Tuppet}); }

static void countWumbleFrames(benchmark::State& state) {
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}

// Measures the time from the tap to the end of the first frame, when a panel is opened for the first time after launch.
static void wumblePanelOpensDrawn(benchmark::State& state, void (*open)(Driver&)) {
    DrawnGame drawn(ownerOfAllWumbles());
    drawn.frames(30);
    for (auto _ : state) {
        open(drawn.game);
        drawn.frames();
    }
}
BENCHMARK_CAPTURE(wumblePanelOpensDrawn, tab, pressWumblesTab)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(1);
BENCHMARK_CAPTURE(wumblePanelOpensDrawn, info, showTuppet)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

static void wumbleTabScrollsDrawn(benchmark::State& state) {
    DrawnGame drawn(ownerOfAllWumbles());
    pressWumblesTab(drawn.game);
    drawn.frames(40);
    ScrollView& list = *drawn.game.find(TollmarkPanelIds::HUD, "MetaWumbleCollectionScreen").getBelow<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list.setVerticalPosition(1 - float(++frame % 60) / 60);
        drawn.frames();
    }
    countWumbleFrames(state);
}
BENCHMARK(wumbleTabScrollsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(120));

static void wumbleSpinsDrawn(benchmark::State& state) {
    DrawnGame drawn(ownerOfAllWumbles());
    showTuppet(drawn.game);
    drawn.frames(30);
    SceneObject& rig =
        drawn.game.find(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP).getBelow<CharacterImage>()->Rig()->object();
    float degrees = 0;
    for (auto _ : state) {
        rig.child("Turntable")->setLocalRotation(Quat::fromEuler({0, degrees += 5, 0}));
        drawn.frames();
    }
    countWumbleFrames(state);
}
BENCHMARK(wumbleSpinsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(120));

static void wumblesStandDrawn(benchmark::State& state) {
    DrawnGame drawn(ownerOfAllWumbles());
    drawn.frames(30);
    for (auto _ : state) drawn.frames();
    countWumbleFrames(state);
}
BENCHMARK(wumblesStandDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(120));
