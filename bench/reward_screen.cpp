// Benchmarks of a chest on the reward screen, with its model and particles.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/ui/screen/reward_screen.h"

static void grantRichChest() { publish(GrantChestEvent{{.ChestType = ChestTypes::Legendary, .ProgressionLevel = 12}}); }

// Starts as the chest lands, and taps it every second.
static void chestOpeningDrawn(benchmark::State& state) {
    DrawnGame drawn({.level = 12}, Device::Kind::Offscreen, int(state.range(0)), int(state.range(1)));
    grantRichChest();
    drawn.frames(20);
    int frames = 0;
    for (auto _ : state) {
        if (++frames % 60 == 0) tapRewardScreen(drawn.game);
        drawn.frames();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(chestOpeningDrawn)
    ->Args({540, 960})
    ->Args({1920, 1080})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(rounds(240));

// Measures the first 20 frames of the reward screen, for the first chest after launch. The chest drops after 0.1 s.
static void firstChestShown(benchmark::State& state) {
    DrawnGame drawn({.level = 12});
    for (auto _ : state) {
        grantRichChest();
        drawn.frames(20);
    }
}
BENCHMARK(firstChestShown)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
