// What a frame costs the processor in windows of all sizes, in its time on all cores. There need not be any display;
// with SDL_VIDEODRIVER=x11 it includes what showing the window takes.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/world/model_view.h"
#include "player/veteran.h"
#include "presentation/api/CameraMessages.h"

static void atCommonSizes(benchmark::internal::Benchmark* bench) {
    bench->ArgNames({"width", "height"});
    for (const auto& [width, height] : {std::pair(540, 960), {1080, 1920}, {1920, 1080}, {2560, 1080}, {3840, 2160}})
        bench->Args({width, height});
    bench->Unit(benchmark::kMillisecond)->Iterations(120)->MeasureProcessCPUTime()->UseRealTime();
}

static void frameInWindow(benchmark::State& state, bool isScrolled) {
    setenv("SDL_VIDEODRIVER", "offscreen", false);
    DrawnGame drawn(veteran(15), Device::Kind::Window, int(state.range(0)), int(state.range(1)));
    wakeEverything(drawn.game);
    ModelView::awaitAll();
    drawn.frames(200);  // until the pictures of all that moves are kept
    int frame = 0;
    for (auto _ : state) {
        if (isScrolled && frame++ % 30 == 0) publish(MoveCameraToPosEvent{.Pos = {3, frame % 60 < 30 ? 10 : 0}});
        drawn.frames();
    }
}
BENCHMARK_CAPTURE(frameInWindow, scrolled, true)->Apply(atCommonSizes);
BENCHMARK_CAPTURE(frameInWindow, untouched, false)->Apply(atCommonSizes);
