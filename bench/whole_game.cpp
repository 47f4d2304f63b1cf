// Benchmarks of level 15 with many features active at once: Wumbles, the pet, both races, the battle pass, the king
// (Vize Dozid) and the income boost.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <ctime>

#include "account/api/AccountPanelIds.h"
#include "drawn_game.h"
#include "engine/platform/frame_pace.h"
#include "engine/world/model_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/workers/WorkerFactory.h"
#include "player/veteran.h"
#include "presentation/api/CameraMessages.h"
#include "support/allocations.h"

static void fullestLevelFrame(benchmark::State& state) {
    Driver game(veteran(15));
    wakeEverything(game);
    game.frameSeconds = 1.0 / 60;
    std::vector<double> microseconds;
    microseconds.reserve(size_t(state.max_iterations));
    int allocating = 0;
    for (auto _ : state) {
        const long before = allocations();
        const auto begin = std::chrono::steady_clock::now();
        game.frame();
        microseconds.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
        allocating += allocations() != before;
    }
    std::ranges::sort(microseconds);
    state.counters["median_us"] = microseconds[microseconds.size() / 2];
    state.counters["frames_that_allocate"] = allocating;
}
BENCHMARK(fullestLevelFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 60));

// With argument 1, the camera keeps moving up and down.
static void fullestLevelDrawn(benchmark::State& state) {
    DrawnGame drawn(veteran(15));
    wakeEverything(drawn.game);
    ModelView::awaitAll();
    drawn.frames(rounds(1200));  // warm-up, while impostors are being created
    int frame = 0;
    for (auto _ : state) {
        if (state.range(0) && frame++ % 30 == 0) publish(MoveCameraToPosEvent{.Pos = {3, frame % 60 < 30 ? 10 : 0}});
        drawn.frames();
    }
    state.counters["workers"] = double(drawn.game.service<WorkerFactory>().GetWorkforce().size());
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    state.counters["peak_MB"] = double(usage.ru_maxrss) / 1024;
}
BENCHMARK(fullestLevelDrawn)
    ->Unit(benchmark::kMillisecond)
    ->Arg(0)
    ->Arg(1)
    ->Iterations(rounds(300))
    ->MeasureProcessCPUTime()
    ->UseRealTime();

// The same level in a maximised window. It is rendered off-screen, so no display is needed.
static void fullestLevelMaximised(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    DrawnGame drawn(veteran(15), Device::Kind::Window, 1920, 1080);
    wakeEverything(drawn.game);
    ModelView::awaitAll();
    drawn.frames(rounds(600));
    for (auto _ : state) drawn.frames();
}
BENCHMARK(fullestLevelMaximised)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(rounds(300))
    ->MeasureProcessCPUTime()
    ->UseRealTime();

enum class Left { Untouched, WithoutFocus, BehindPopup };

// The same level while nobody plays, at the reduced frame rate. One iteration is a second of game time, so its CPU time
// shows how many cores the game uses.
static void fullestLevelAtRest(benchmark::State& state) {
    const auto left = Left(state.range(0));
    DrawnGame drawn(veteran(15));
    wakeEverything(drawn.game);
    if (left == Left::BehindPopup) {
        drawn.game.tap(TollmarkPanelIds::HUD, "Settings");
        drawn.game.waitFor(TollmarkPanelIds::POPUP_SETTINGS);
    }
    Rest::setFocus(left != Left::WithoutFocus);
    ModelView::awaitAll();
    const auto play = [&drawn](double seconds) {
        for (const double end = drawn.game.time() + seconds - 1e-6; drawn.game.time() < end;) {
            drawn.game.frameSeconds = 1.0 / Rest::frameRate();
            drawn.frames();
        }
    };
    play(rounds(70));  // until the game is idle; meanwhile, impostors are created
    const std::clock_t begin = std::clock();
    for (auto _ : state) play(1);
    state.counters["cores"] = double(std::clock() - begin) / CLOCKS_PER_SEC / double(state.iterations());
    state.counters["frames_a_second"] = Rest::frameRate();
}
BENCHMARK(fullestLevelAtRest)
    ->ArgName("untouched0_unfocused1_popup2")
    ->DenseRange(0, 2)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(rounds(10));
