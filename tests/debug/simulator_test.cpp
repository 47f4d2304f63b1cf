#include <gtest/gtest.h>

#include <algorithm>

#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "debug/simulated_run.h"
#include "engine/platform/options.h"
#include "level/api/LevelLayoutSet.h"
#include "level/buildings/IncomeGeneratorController.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "outside/LocalBackend.h"

template <class Settings>
static Settings& globalSettings(const Driver& game) {
    return game.service<ConfigService>().GetGlobalConfig<Settings>();
}

TEST(Simulator, EndsAfterTheLastLevelOrWithoutTheFullGameAfterTheFirst) {
    for (const bool playsFullGame : {true, false}) {
        Driver game;
        Asset<LevelLayoutSet>("levels/MainLevels")->levels.resize(2);
        globalSettings<LevelSimulatorSettings>(game).PlayFullGame = playsFullGame;
        const auto& miniGames = game.record<LoadMiniGameEvent>();
        const SimulatedRun run(game);
        EXPECT_EQ(run.status, 0);
        EXPECT_EQ(game.level(), playsFullGame ? 2 : 1);
        EXPECT_EQ(miniGames.size(), playsFullGame ? 1u : 0u);
        ASSERT_EQ(run.lines.size(), playsFullGame ? 9u : 6u);
        // If weak workers did not make room for stronger ones, the level would take half an hour.
        if (playsFullGame) EXPECT_NEAR(std::stoi(run.lines[4].substr(run.lines[4].find(": ") + 2)), 8, 4) << "minutes";
        EXPECT_TRUE(run.lines[1].starts_with("Level Level01 completed! Total play time: ")) << run.lines[1];
        EXPECT_TRUE(run.lines[2].starts_with("Gates opened after ")) << run.lines[2];
        EXPECT_TRUE(run.lines.end()[-2].starts_with("Game completed! Total play time: "));
        game.close();
    }
}

// The times must not depend on the startup's duration, the seed, or the random numbers that visual effects use.
TEST(LongSimulator, GivesTheSameTimesInEachRun) {
    std::vector<std::string> times[2];
    for (const bool isSlow : {false, true}) {
        Driver game({.isNew = true,
                     .seed = isSlow + 1u,
                     .prepare =
                         [=](Scope& program) {
                             program.get<ProgramOptions>().simulate = true;
                             program.get<LocalBackend>().Delay = isSlow ? 0.7 : 0;
                             // level 3 is the first in which chance matters
                             Asset<LevelSimulatorSettings>("settings/debug/LevelSimulator")->LastLevel = 3;
                         },
                     .startsByHand = true});
        game.frameSeconds = 1.0 / 60;
        for (const std::string& line : SimulatedRun(game).lines) {
            if (line.starts_with("Gates opened")) times[isSlow].push_back(line);
        }
        game.close();
    }
    EXPECT_EQ(times[0].size(), 3u);
    EXPECT_EQ(times[0], times[1]);
}

// Measures how far the clock lags behind the sum of its steps.
struct LagWatch : LivingObject {
    explicit LagWatch(ITimeService& clock) : Reached(clock.NowTicks()) {
        on(clock.OnUpdate, [this, &clock] {
            Reached += clock.DeltaTicks();
            LongestLag = std::max(LongestLag, Reached - clock.NowTicks());
        });
    }
    ~LagWatch() override { end(); }
    int64_t Reached, LongestLag = 0;
};

// One worker digs at the gate, and no others are hired.
TEST(Simulator, MeasuresASmallLevelWithinAStep) {
    for (const bool skips : {true, false}) {
        Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "#.....#", "#.....#")")});
        globalSettings<SimulatorSettings>(game).SkipToNextDecisionPoint = skips;
        globalSettings<SimulatorSettings>(game).UpdateDeltaTimeMultiplier = 6;
        auto& workers = game.service<WorkerFactory>();
        workers.CurrentWorkforceData()->TotalWorkersSpawned = 500;
        workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 1}, -1, true);
        ObstacleInstance& gate = *game.service<ObstacleFactory>().RemainingObstaclesByList().front();
        workers[0].SetPositionAndTarget(gate.IdPos() - GridVector{0, 1}, gate.IdPos(), false);
        gate.SetHealthLeft(100 * gate.CurrentTotalDPSApplied());
        auto& clock = game.service<ITimeService>();
        const int64_t begin = clock.NowTicks();
        LagWatch watch(clock);
        const SimulatedRun run(game);
        EXPECT_LT(TicksToSeconds(watch.LongestLag), 0.06) << "the clock stands at the end of each step";
        EXPECT_NEAR(TicksToSeconds(clock.NowTicks() - begin), 100.1, 0.15) << skips;
        EXPECT_EQ(run.lines.at(1), "Level Only completed! Total play time: 1m 40s");
        game.close();
    }
}

TEST(Simulator, AWalledInLevelTimesOut) {
    Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "#######", "..o....", ".......")")});
    globalSettings<SimulatorSettings>(game).MaxLevelPlayTimeHours = 0.1f;
    const SimulatedRun run(game);
    EXPECT_EQ(run.status, 1);
    ASSERT_EQ(run.lines.size(), 3u);
    EXPECT_EQ(run.lines[1], "Level Only simulation timed out!");
    game.close();
}

TEST(Simulator, APayoutThatWaitsForATapIsNoDecisionPoint) {
    Driver game;
    IncomeGeneratorInstance& building = game.service<IncomeGeneratorFactory>()[1];
    building.GetStateData()->ReadyToActivate = true;
    building.Init(building.GetStateData());
    building.Unlock(false);
    game.waitUntil("a payout", [&] { return building.ManuelGenerated(); }, 120);
    game.wait(1);
    EXPECT_GE(game.service<IncomeGeneratorController>().GetTicksUntilNextDecisionPoint(), 0);
}
