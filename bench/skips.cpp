// Benchmarks of time skips in a full level: the preview, and the longest frame of an eight-hour skip.
#include <benchmark/benchmark.h>

#include "longest.h"
#include "once.h"
#include "outside/sign_in.h"
#include "player/full_level.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "support/allocations.h"

// The difference from levelFrame, in level.cpp, is the cost of the preview.
static void skipPreviewFrame(benchmark::State& state) {
    FullLevel level(22, 90);
    publish(ObstaclePreviewTimeSkipEvent(HoursToTicks(8)));
    level.wait(2);
    const long before = allocations();
    for (auto _ : state) level.frame();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(skipPreviewFrame)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 60));

// With argument 1, a tap outside the popup applies nearly all of the eight hours at once.
static void skipOfEightHours(benchmark::State& state) {
    constexpr int tenMinutes = 41010, count = 48;
    constexpr PanelID popup = TollmarkPanelIds::POPUP_CONSUME_TIME_SKIP_SEQUENCE;
    FullLevel level(22, 15);
    signIn(level);  // so that achievements count each obstacle too
    level.service<InventoryService>().GrantItems(tenMinutes, count);
    Longest frame;
    for (auto _ : state) {
        publish(UIShowTimeSkipConsumeSequenceEvent{tenMinutes, count});
        level.wait(0.5);
        if (state.range(0)) frame.time([&] { level.tap(popup, "Outside"); });
        while (level.shows(popup)) frame.time([&] { level.frame(); });
    }
    state.counters["longest_frame_ms"] = frame.seconds * 1000;
}
BENCHMARK(skipOfEightHours)->Unit(benchmark::kMillisecond)->Iterations(1)->Arg(0)->Arg(1);
