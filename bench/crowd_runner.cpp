// Benchmarks of the crowd runner at its fullest, with 1,023 runners.
#include <benchmark/benchmark.h>

#include <cmath>

#include "drawn_game.h"
#include "engine/scene/prefab.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/runner_player.h"

// A track with a stretch of empty road, then 200 enemies.
struct FullTrack : Driver {
    FullTrack()
        : Driver({.content = {{"minigames/Army.json", R"({
        "type": "RevUvoduzuSettings", "MiniGameManager": "minigames/revuvoduzu/RunnerManager",
        "RewardProfile": "GameData/minigames/profiles/TrackPrizes4",
        "LevelTiles": [{"type": "RevUvoduzuLevelTileSettings_Start"}, {"type": "RevUvoduzuLevelTileSettings_Empty"},
                       {"type": "RevUvoduzuLevelTileSettings_JubbleGroup", "JubbleCount": 200},
                       {"type": "RevUvoduzuLevelTileSettings_Empty"}, {"type": "RevUvoduzuLevelTileSettings_End"}]})"}}}) {
        enterMiniGame(*this, "minigames/Army");
        waitForTrack(*this).Player().AddNewUnits(1022, false);
        frameSeconds = 1. / 60;
    }
    ~FullTrack() { close(); }
    void swerve() { steerTo(*this, 2 * float(std::sin(3 * time()))); }
};

static void crowdStep(benchmark::State& state) {
    FullTrack game;
    for (auto _ : state) game.swerve();
}
BENCHMARK(crowdStep)->Unit(benchmark::kMillisecond)->Iterations(rounds(150));

static void crowdDrawn(benchmark::State& state, bool atTheChest) {
    Device device(Device::Kind::Offscreen, 540, 960);
    FullTrack game;
    Screen::current().resize({540, 960});
    const auto frame = [&] {
        game.swerve();
        drawToItsEnd(device);
    };
    if (atTheChest) skipToTheChest();
    for (int i = 0; i < 90; ++i) frame();
    for (auto _ : state) frame();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(crowdDrawn, intoAFight, false)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(rounds(180));
BENCHMARK_CAPTURE(crowdDrawn, zoomToTheChest, true)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(rounds(180));

// Builds the track without its models. They load when the track is first drawn, behind the splash screen.
static void trackBuilding(benchmark::State& state) {
    FullTrack game;
    Scope& scope = currentRun()->object().scope();
    for (auto _ : state) {
        auto& track = *spawn("minigames/revuvoduzu/RunnerManager", scope).get<RevUvoduzuMinigameManager>();
        track.SetGameSettings({.BaseMiniGameSettings = Asset<BaseMiniGameSettings>("minigames/tracks/Track4")});
        run(track.LoadMiniGame());
        track.object().destroy();
    }
}
BENCHMARK(trackBuilding)->Unit(benchmark::kMillisecond)->Iterations(rounds(5));
