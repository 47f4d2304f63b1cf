// Benchmarks of the debug console in the full game, and of scheduling notifications.
#include <benchmark/benchmark.h>

#include "debug/DebugInitializer.h"
#include "debug/tester.h"
#include "drawn_game.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/canvas/scroll_view.h"
#include "engine/platform/events.h"

namespace {

struct DrawnConsole : DrawnGame {
    DrawnConsole() : DrawnGame(asTester({.level = 30})) { click("Open"); }
    void click(const std::string& path) {
        inConsole(path).get<Button>()->click();
        frames();
    }
    void scroll(benchmark::State& state, const char* path, int framesToTheEnd) {
        ScrollView& list = *inConsole(path).get<ScrollView>();
        int frame = 0;
        for (auto _ : state) {
            list.setVerticalPosition(1 - float(++frame % framesToTheEnd) / float(framesToTheEnd));
            frames();
        }
        state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    }
};

void consoleOptionsScroll(benchmark::State& state) {
    DrawnConsole console;
    console.click("Tray/Options/Categories/Content/FTUE Options");
    console.scroll(state, "Tray/Options/Page/Rows", 150);
}
BENCHMARK(consoleOptionsScroll)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(300));

void consoleLogScrolls(benchmark::State& state) {
    DrawnConsole console;
    for (int i = 0; i < 2000; ++i) logInfo("Entry {} of the log, which is about as long as most of them are", i);
    console.click("Tray/LogTab");
    console.scroll(state, "Tray/Log/Entries", 4000);
}
BENCHMARK(consoleLogScrolls)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(300));

// The time to open the slowest category of the console, including rendering.
void consoleCategoryOpens(benchmark::State& state) {
    DrawnConsole console;
    for (auto _ : state) {
        Longest frame;
        for (const std::string& category : console.game.service<DebugOptionRegistry>().Categories()) {
            frame.time([&] { console.click("Tray/Options/Categories/Content/" + category); });
            console.click("Tray/Options/Page/Back");
        }
        state.SetIterationTime(frame.seconds);
    }
}
BENCHMARK(consoleCategoryOpens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

void consoleLevelPagesAreMade(benchmark::State& state) {
    Tester game({.level = 30});
    for (auto _ : state) {
        const Scope::Injecting injecting(game.service<Scope>());
        const MiningGameDebugInitializer pages;
    }
}
BENCHMARK(consoleLevelPagesAreMade)->Unit(benchmark::kMillisecond)->Iterations(rounds(10));

void remindersAreScheduled(benchmark::State& state) {
    Driver game({.level = 15});
    for (auto _ : state) publish(ProgramFocused{false});
}
BENCHMARK(remindersAreScheduled)->Unit(benchmark::kMillisecond)->Iterations(rounds(100));

}  // namespace
