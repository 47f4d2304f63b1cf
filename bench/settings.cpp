#include <benchmark/benchmark.h>

#include "account/api/AccountPanelIds.h"
#include "once.h"
#include "support/driver.h"
#include "ui/panels/UIPanelService.h"

// The frame in which the settings open for the first time.
static void OpenTheSettings(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            Driver game({.level = 2});
            state.ResumeTiming();
            game.service<UIPanelService>().Show(TollmarkPanelIds::POPUP_SETTINGS);
            game.frame();
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(OpenTheSettings)->Unit(benchmark::kMillisecond)->Iterations(rounds(5));
