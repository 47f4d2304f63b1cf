// One frame of the turning reward wheel with its particles.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/base/message.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "rewards/api/RewardWheelMessages.h"
#include "support/driver.h"
#include "ui/TollmarkPanelIds.h"

// A spin has 240 frames.
struct TurningWheel : Driver {
    TurningWheel() : Driver({.level = 7}) {
        frameSeconds = 1. / 60;
        publish(UIShowRewardWheelPopupEvent());
        tap(TollmarkPanelIds::POPUP_REWARDWHEEL, "FreeSpin");
        wait(0.2);
    }
};

static void wheelTurning(benchmark::State& state) {
    TurningWheel game;
    for (auto _ : state) game.frame();
}
BENCHMARK(wheelTurning)->Unit(benchmark::kMicrosecond)->Iterations(180);

static void wheelTurningDrawn(benchmark::State& state) {
    Device device(Device::Kind::Hidden, 540, 960);
    TurningWheel game;
    Screen::current().resize({540, 960});
    const auto frame = [&] {
        game.frame();
        WorldView::draw(device.screen());
        Screen::current().draw(device.screen());
        glFinish();
    };
    for (int i = 0; i < 40; ++i) frame();
    for (auto _ : state) frame();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(wheelTurningDrawn)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(160);
