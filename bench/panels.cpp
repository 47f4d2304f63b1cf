// Measures the longest frame when a panel opens for the first time, for every sample of the gallery.
#include "panels.h"

#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <utility>

#include "app/api/AppPanelIds.h"
#include "drawn_game.h"
#include "support/gallery.h"

namespace {
double milliseconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Records the longest frame while a panel is shown, including the two frames before it appears.
class OpeningTimes {
public:
    double longest = 0;          // milliseconds
    double longestOfThread = 0;  // the same in CPU time of the game's thread, which is more reliable on a busy machine

    void frameEnds(bool isShown) {
        const double now = milliseconds(CLOCK_MONOTONIC), own = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        const Frame frame{now - std::exchange(_last, now), own - std::exchange(_lastOwn, own)};
        if (isShown) {
            for (const Frame& each : {_before[0], _before[1], frame}) {
                longest = std::max(longest, each.all);
                longestOfThread = std::max(longestOfThread, each.own);
            }
            _before[0] = _before[1] = {};
        } else {
            _before[0] = std::exchange(_before[1], frame);
        }
    }

private:
    struct Frame {
        double all = 0, own = 0;
    };
    Frame _before[2];
    double _last = 0, _lastOwn = 0;
};

void panelOpensDrawn(benchmark::State& state, const GallerySample::Description& sample) {
    Device device{Device::Kind::Offscreen, 540, 960};
    Driver* playing = nullptr;
    OpeningTimes times;
    // A panel does not count as open while the splash screen still covers it.
    const auto isSeen = [&] {
        if (!playing || !playing->shows(sample.panel)) return false;
        return sample.panel == TollmarkPanelIds::SPLASH_SCREEN || !Screen::current().isCovered();
    };
    Player player = sample.player;
    player.prepare = [&](Scope& program) {
        if (sample.player.prepare) sample.player.prepare(program);
        Game::current().phase(Phase::Draw).add({Life::always(), [&] {
                                                    drawToItsEnd(device);
                                                    times.frameEnds(isSeen());
                                                }});
    };
    Driver game(player);
    game.frameSeconds = 1. / 60;
    game.wait(0.5);
    if (sample.show && game.topPanel() != sample.panel) game.backToLevel();  // closes popups that opened automatically
    playing = &game;
    for (auto _ : state) {
        if (sample.show) sample.show(game);
        game.waitFor(sample.panel);
        game.wait(0.5);
    }
    playing = nullptr;
    state.counters["longest_ms"] = times.longest;
    state.counters["its_thread_ms"] = times.longestOfThread;
    game.close();
}
}  // namespace

void registerPanels() {
    for (const auto& [name, sample] : GallerySample::all()) {
        benchmark::RegisterBenchmark(("panelOpensDrawn/" + name).c_str(),
                                     [&sample = *sample](benchmark::State& state) { panelOpensDrawn(state, sample); })
            ->Unit(benchmark::kMillisecond)
            ->UseRealTime()
            ->Iterations(1);
        if (isOnce()) break;  // one sample is enough, because the tests open all of them
    }
}
