// A chest on the reward screen, with its model and its glitter.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/ui/screen/reward_screen.h"

namespace {
struct DrawnGame {
    Device device{Device::Kind::Hidden, 540, 960};
    Driver game{{.level = 12}};

    DrawnGame() {
        Screen::current().resize({540, 960});
        game.frameSeconds = 1. / 60;
        for (int i = 0; i < 10; ++i) frame();
    }
    ~DrawnGame() { game.close(); }
    void frame() {
        game.frame();
        WorldView::draw(device.screen());
        Screen::current().draw(device.screen());
        glFinish();
    }
    void grantChest() { publish(GrantChestEvent{.ChestType = ChestTypes::Legendary, .ProgressionLevel = 12}); }
};
}  // namespace

// From its fall on, with a tap every second.
static void chestOpeningDrawn(benchmark::State& state) {
    DrawnGame drawn;
    drawn.grantChest();
    for (int i = 0; i < 20; ++i) drawn.frame();
    int frames = 0;
    for (auto _ : state) {
        if (++frames % 60 == 0) tapRewardScreen(drawn.game);
        drawn.frame();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(chestOpeningDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(240);

// Until the first chest after a start is seen. Its fixed wait is 300 ms, which are 18 of these 20 frames.
static void firstChestShown(benchmark::State& state) {
    DrawnGame drawn;
    for (auto _ : state) {
        drawn.grantChest();
        for (int i = 0; i < 20; ++i) drawn.frame();
    }
}
BENCHMARK(firstChestShown)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
