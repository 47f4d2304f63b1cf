// Measures memory use over a long session. Run this benchmark alone, because the peak is that of the whole process.
#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

#include "app/api/AppPanelIds.h"
#include "drawn_game.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "player/campaign.h"
#include "player/veteran.h"

static double residentMegabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

static void lookAround(Driver& game) {
    for (const char* tab : {"Shop", "Cards", "Wumbles", "Event"}) {
        game.backToLevel();
        if (!game.canTap(TollmarkPanelIds::HUD, std::string("Tabs/") + tab)) continue;
        game.tap(TollmarkPanelIds::HUD, std::string("Tabs/") + tab);
        game.wait(3);
    }
    game.backToLevel();
}

// Plays level 8 for half an hour with many features active, opens the tabs, and goes on to the mini-game and next
// level.
static void longSession(benchmark::State& state) {
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    Device device{Device::Kind::Offscreen, 540, 960};
    Player player = veteran(8);
    player.hasDevice = true;
    player.prepare = [&device](Scope&) {
        Screen::current().resize({540, 960});
        Game::current().phase(Phase::Draw).add({Life::always(), [&device] { drawToItsEnd(device); }});
    };
    for (auto _ : state) {
        Driver game(player);
        state.counters["start_MB"] = residentMegabytes();
        wakeEverything(game);
        for (int part = 0; part < rounds(3); ++part) {
            playVisit(game, rounds(10));
            lookAround(game);
        }
        state.counters["level_MB"] = residentMegabytes();
        const int level = game.level();
        publish(GateOpenedEvent{.IsFinalGate = true});
        game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
        game.backToLevel();
        if (game.level() == level) state.SkipWithError("The next level has not come");
        playVisit(game, rounds(5));
        lookAround(game);
        state.counters["end_MB"] = residentMegabytes();
        game.close();
    }
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    state.counters["peak_MB"] = double(usage.ru_maxrss) / 1024;
}
BENCHMARK(longSession)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();
