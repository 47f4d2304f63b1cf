// Measures the CPU time per frame in windows of common sizes, summed over all cores. No display is needed. With
// SDL_VIDEODRIVER=x11, the time includes presenting the window.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <string>
#include <thread>

#include "drawn_game.h"
#include "engine/world/model_view.h"
#include "player/veteran.h"
#include "presentation/api/CameraMessages.h"

static void atCommonSizes(benchmark::internal::Benchmark* bench) {
    bench->ArgNames({"width", "height"});
    for (const auto& [width, height] : {std::pair(540, 960), {1080, 1920}, {1920, 1080}, {2560, 1080}, {3840, 2160}})
        bench->Args({width, height});
    bench->Unit(benchmark::kMillisecond)->Iterations(rounds(120))->MeasureProcessCPUTime()->UseRealTime();
}

static void frameInWindow(benchmark::State& state, bool isScrolled) {
    setenv("SDL_VIDEODRIVER", "offscreen", false);
    DrawnGame drawn(veteran(15), Device::Kind::Window, int(state.range(0)), int(state.range(1)));
    wakeEverything(drawn.game);
    ModelView::awaitAll();
    drawn.frames(rounds(200));  // warm-up, while impostors are being created
    int frame = 0;
    for (auto _ : state) {
        if (isScrolled && frame++ % 30 == 0) publish(MoveCameraToPosEvent{.Pos = {3, frame % 60 < 30 ? 10 : 0}});
        drawn.frames();
    }
    state.counters["resolution_scale"] = WorldView::resolutionScale();
}
BENCHMARK_CAPTURE(frameInWindow, scrolled, true)->Apply(atCommonSizes);
BENCHMARK_CAPTURE(frameInWindow, untouched, false)->Apply(atCommonSizes);

// Opens a window, leaves it alone for 15 seconds, then scrolls for 5. Reports the longest frame and the lowest FPS,
// without the first two seconds. Also reports when the world's resolution first changed, and its value at the end. Run
// this with `taskset -c 0,1` to see the result on two cores.
static void openedWindow(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", false);
    DrawnGame drawn(veteran(15), Device::Kind::Window, int(state.range(0)), int(state.range(1)));
    wakeEverything(drawn.game);
    ModelView::awaitAll();
    drawn.frames(rounds(120));
    const float atFirst = WorldView::resolutionScale();
    double openFor = 2, changedAfter = 0;
    const auto watch = [&](const std::string& how, int seconds, bool isScrolled) {
        double longest = 0, slowestSecond = 0;
        for (int second = 0; second < seconds; ++second) {
            double taken = 0;
            for (int frame = 0; frame < 60; ++frame) {
                if (isScrolled && frame % 30 == 0) publish(MoveCameraToPosEvent{.Pos = {3, frame ? 10 : 0}});
                const double time = drawn.longestFrame(1, [] {}), due = 1. / 60;
                std::this_thread::sleep_for(std::chrono::duration<double>(due - time));
                longest = std::max(longest, time);
                taken += std::max(time, due);
                openFor += 1 / 60.;
                if (changedAfter == 0 && WorldView::resolutionScale() != atFirst) changedAfter = openFor;
            }
            slowestSecond = std::max(slowestSecond, taken);
        }
        state.counters[how + "_longest_ms"] = longest * 1000;
        state.counters[how + "_fewest_fps"] = 60 / slowestSecond;
    };
    for (auto _ : state) {
        watch("untouched", rounds(13), false);
        watch("scrolled", rounds(5), true);
    }
    state.counters["changed_after_s"] = changedAfter;
    state.counters["resolution_scale"] = WorldView::resolutionScale();
}
BENCHMARK(openedWindow)->Args({540, 960})->Args({1920, 1080})->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();
