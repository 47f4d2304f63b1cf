// One frame of the turning reward wheel with its particles, without drawing.
#include <benchmark/benchmark.h>

#include "engine/base/message.h"
#include "rewards/api/RewardWheelMessages.h"
#include "support/driver.h"
#include "ui/TollmarkPanelIds.h"

static void wheelTurning(benchmark::State& state) {
    Driver game({.level = 7});
    game.frameSeconds = 1. / 60;
    publish(UIShowRewardWheelPopupEvent());
    game.tap(TollmarkPanelIds::POPUP_REWARDWHEEL, "FreeSpin");
    game.wait(0.2);
    for (auto _ : state) game.frame();
}
BENCHMARK(wheelTurning)->Unit(benchmark::kMicrosecond)->Iterations(180);
