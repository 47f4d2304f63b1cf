// Benchmarks how long writing a large save blocks the main thread, and how long loading it takes.
#include <benchmark/benchmark.h>

#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/full_save.h"
#include "core/services_game.h"

namespace {
struct RichPlayer {
    TemporaryFolder data;
    OutsideGame game{data};
    SaveData save;
    RichPlayer() {
        game.scope.service<DeviceClock>();  // use the real clock; with a simulated one, frames wait for the disk
        fromJson(save, fullJson(typeOf<SaveData>(), 24).write(), {"rich player", false});
    }
    uint64_t saves() { return save.PlayerAccountData->SaveVersion->SaveCount; }
};
}  // namespace

static void saveGame(benchmark::State& state) {
    RichPlayer player;
    const Scope::Injecting here(player.game.scope);
    SaveFile file;
    for (auto _ : state) {
        const uint64_t before = player.saves();
        file.Write(player.save, "");
        state.PauseTiming();
        while (player.saves() == before) player.game.game.frame(0.01);
        state.ResumeTiming();
    }
}

static void loadGame(benchmark::State& state) {
    RichPlayer player;
    const Scope::Injecting here(player.game.scope);
    {
        SaveFile().Write(player.save, "");
    }
    SaveFile file;
    for (auto _ : state) {
        SaveData save;
        file.Load(save);
        benchmark::DoNotOptimize(save);
    }
    state.counters["KB"] = double(readFile(file.Path)->size()) / 1000;
}

BENCHMARK(saveGame)->Unit(benchmark::kMicrosecond);
BENCHMARK(loadGame)->Unit(benchmark::kMicrosecond);
