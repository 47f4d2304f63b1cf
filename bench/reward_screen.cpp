// A chest on the reward screen, with its model and its glitter.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/ui/screen/reward_screen.h"

static void grantRichChest() { publish(GrantChestEvent{{.ChestType = ChestTypes::Legendary, .ProgressionLevel = 12}}); }

// From its fall on, with a tap every second.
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

// Until the first chest after a start is seen. Its fixed wait is 300 ms, which are 18 of these 20 frames.
static void firstChestShown(benchmark::State& state) {
    DrawnGame drawn({.level = 12});
    for (auto _ : state) {
        grantRichChest();
        drawn.frames(20);
    }
}
BENCHMARK(firstChestShown)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
