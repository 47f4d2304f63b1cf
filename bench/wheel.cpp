// Benchmarks a frame of the spinning reward wheel, with its particles. A spin takes 240 frames.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/base/message.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/RewardsPanelIds.h"

static void spinTheWheel(Driver& game) {
    game.frameSeconds = 1. / 60;
    publish(UIShowRewardWheelPopupEvent());
    game.tap(TollmarkPanelIds::POPUP_REWARDWHEEL, "FreeSpin");
    game.wait(0.2);
}

static void wheelTurning(benchmark::State& state) {
    Driver game({.level = 7});
    spinTheWheel(game);
    for (auto _ : state) game.frame();
}
BENCHMARK(wheelTurning)->Unit(benchmark::kMicrosecond)->Iterations(rounds(180));

static void wheelTurningDrawn(benchmark::State& state) {
    DrawnGame drawn({.level = 7});
    spinTheWheel(drawn.game);
    drawn.frames(40);
    for (auto _ : state) drawn.frames();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(wheelTurningDrawn)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(rounds(160));
