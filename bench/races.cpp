// Benchmarks of the team race and the pet's bone race in the full game.
#include <benchmark/benchmark.h>

#include <chrono>

#include "core/unlocks/SystemUnlockingSettings.h"
#include "drawn_game.h"
#include "events/api/CoopRaceMessages.h"
#include "events/race_player.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/WorkerFactory.h"
#include "support/allocations.h"

// A frame of level 9 with thirty workers. With argument 1, both races and the battle pass are active; with 0, none are.
static void frameWithRaces(benchmark::State& state) {
    const bool isOn = state.range(0);
    Driver game(
        {.level = 9, .prepare = [isOn](Scope&) {
             using enum SystemUnlockingTypes;
             Asset<CoOpetitionRaceGlobalSettings>("settings/events/cooprace/GlobalCoopRace")->DisableEventActivation =
                 !isOn;
             if (!isOn)
                 Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemsForcedLocked = {JubbleBoneRace,
                                                                                                    BattlePass, LTE};
         }});
    if (isOn) bringPet(game);
    for (int i = 0; i < 30; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None,
                                                              {i % 7, i / 7 % 2 - 2 + i / 14 * 9}, -1, true);
    game.frameSeconds = 1. / 60;
    game.wait(20);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(frameWithRaces)->Unit(benchmark::kMicrosecond)->Iterations(rounds(60 * 60))->Arg(0)->Arg(1);

// Sixty obstacles break in one frame, as they can during offline progress.
static void raceScoresSixtyObstacles(benchmark::State& state) {
    for (auto _ : state) {
        Driver game({.level = 19});
        auto& obstacles = game.service<ObstacleFactory>();
        std::vector<GridVector> cells;
        for (const ObstacleInstance* each : obstacles.RemainingObstaclesByList()) {
            if (cells.size() < 60 && each->OccupyingGridPositions().size() == 1) cells.push_back(each->IdPos());
        }
        const auto begin = std::chrono::steady_clock::now();
        for (const GridVector cell : cells)
            publish(ObstacleDestroyedEvent{.idPos = cell, .occupyingPositions = {cell}});
        game.frame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        state.counters["points"] = coopRaceOf(game).PlayerPoints();
    }
}
BENCHMARK(raceScoresSixtyObstacles)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

// The longest frame while the race popup opens again.
static void racePopupReopens(benchmark::State& state) {
    DrawnGame drawn({.level = 9});
    publish(UIShowCoopRacePopupEvent());
    drawn.frames(70);
    for (auto _ : state) {
        drawn.game.backToLevel();
        drawn.frames(30);
        state.SetIterationTime(drawn.longestFrame(30, [] { publish(UIShowCoopRacePopupEvent()); }));
    }
}
BENCHMARK(racePopupReopens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(rounds(3));
