// Measures the time from launch until a level accepts touches, for a long-time player.
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "app/api/AppPanelIds.h"
#include "core/application/ApplicationService.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "player/veteran.h"

// Frames follow the real clock, so that the game's deliberate delays count as they do for the player.
static void startToTouches(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    Driver game(veteran(15));
    wakeEverything(game);
    game.close();
    for (auto _ : state) {
        const auto begin = Clock::now();
        auto last = begin;
        Device device(Device::Kind::Offscreen, 540, 960);
        game.launch();
        double working = 0;
        do {
            const auto now = Clock::now();
            game.frameSeconds = std::chrono::duration<double>(now - last).count();
            last = now;
            game.frame();
            WorldView::drawAll(device.screen());
            const auto done = Clock::now();
            working += std::chrono::duration<double>(done - now).count();
            std::this_thread::sleep_until(now + std::chrono::microseconds(16667));
        } while (!game.shows(TollmarkPanelIds::HUD) || game.shows(TollmarkPanelIds::SPLASH_SCREEN) ||
                 ApplicationService::BlockApplicationChanges);
        const std::chrono::duration<double> taken = Clock::now() - begin;
        state.SetIterationTime(taken.count());
        state.counters["working_ms"] = working * 1000;
        game.close();
    }
}
BENCHMARK(startToTouches)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
