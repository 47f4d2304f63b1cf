#include "core/save/data/ObstacleSetData.h"
#include "core/time/TimeMessages.h"
#include "level/level_game.h"
#include "support/log_recorder.h"

// Returns the number of seconds until the obstacle breaks, or 0 if it takes 100 seconds or longer.
static double secondsToBreak(ObstaclesGame& game, GridVector cell) {
    for (int tenths = 1; tenths < 1000; ++tenths) {
        game.game.frame(0.1);
        if (!game.factory->IsObstacleActive(cell)) return tenths / 10.0;
    }
    return 0;
}

TEST(Obstacles, BreakWhenTheirHealthIsDugOff) {
    struct Case {
        const char* name;
        double dps, seconds;
        bool disableMinimum = false, forceMinimum = false, structure = false, boosted = false;
        double splash = 0;
    };
    const Case cases[] = {
        {"takes the shortest time", 1000, 5},
        {"slowly", 100, 10},
        {"without a shortest time", 1000, 1, true},
        {"with a forced time", 20, 5, false, true},
        {"splashed too", 50, 10, false, false, false, false, 50},
        {"a structure with its card and a boost", 50, 1000 / 150.0, false, false, true, true},
        {"too slowly to matter", 0.009, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        ObstaclesGame game(data);
        GateGridObject gate;
        gate.IdPos = {3, 4};
        game.settings.CheckpointHealthMultiplier = 1;
        if (each.structure) game.factory->CreateInstance(gate, game.layout);
        if (!each.structure) game.add({3, 4});
        game.add({4, 4});
        game.load();
        game.level->get<TestCards>().owned = CardStatTypes::GlobalStructureDamageMultiplier;
        game.level->get<TestCards>().value = 1.5;
        game.level->get<TestVizeDozid>().active = each.boosted;
        publish(DebugObstacleValueChangedEvent{each.disableMinimum, each.forceMinimum});
        if (each.splash) game.pets->add({4, 4}, 0, each.splash);
        game.workers->add({3, 4}, each.dps);
        EXPECT_NEAR(secondsToBreak(game, {3, 4}), each.seconds, 0.2);
    }
}

// Bombs, abilities and workers may all break the same obstacle in one frame.
TEST(Obstacles, CompleteOnceWhateverBreaksThem) {
    struct Heard : LivingObject {
        ~Heard() override { end(); }
        Heard() {
            on([this](const ObstacleRewardGivenEvent&) {
                if (++rewards == 1) again();
            });
            on([this](const ObstacleDestroyedEvent&) { ++destroyed; });
        }
        int rewards = 0, destroyed = 0;
        std::function<void()> again;
    };
    const TemporaryFolder data;
    ObstaclesGame game(data);
    Heard heard;
    ObstacleInstance& obstacle = game.add({0, 0});
    game.add({1, 0});
    game.load();
    heard.again = [&] { game.factory->BreakObstacle(obstacle, true); };
    game.workers->add({0, 0}, 1);  // the worker's attack must not restore the obstacle's health
    game.pass(0.2);
    obstacle.ForceApplyDamage(5000);
    obstacle.ForceApplyDamage(1);
    obstacle.SetHealthLeft(0);
    game.pass(0.2);
    EXPECT_EQ(heard.rewards, 1);
    EXPECT_EQ(heard.destroyed, 1);
    EXPECT_EQ(game.factory->TotalDestroyedBasicObstacles, 1);
    EXPECT_EQ(game.save->DestroyedObstacles, std::vector<GridVector>{GridVector::zero});
    EXPECT_TRUE(game.save->ObstacleDataList.empty());

    game.save->DestroyedObstacles = {{0, 0}, {0, 0}};  // older versions saved duplicates
    game.load();
    EXPECT_FALSE(game.factory->IsObstacleActive({0, 0}));
    EXPECT_TRUE(game.factory->IsObstacleActive({1, 0}));
    EXPECT_EQ(game.factory->TotalDestroyedBasicObstacles, 1);
    EXPECT_EQ(game.save->DestroyedObstacles.size(), 1u);
    EXPECT_EQ(heard.rewards, 1);

    game.factory->DestroyObstacle({1, 0});  // saves the game before the obstacle has broken
    game.load();
    game.pass(0.2);
    EXPECT_FALSE(game.factory->IsObstacleActive({1, 0}));
    EXPECT_EQ(heard.rewards, 2) << "a kill just before it broke must not cost the player what lay in it";
}

TEST(Obstacles, KeepAHealthThatCodeGivesThem) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    const GridVector dugAt{0, 0}, untouched{1, 0};
    for (const GridVector cell : {dugAt, untouched}) game.add(cell);
    game.load();
    game.workers->add(dugAt, 10);
    for (const GridVector cell : {dugAt, untouched}) game.factory->TryGetAtPosition(cell)->SetHealthLeft(400);
    game.pass(1);
    game.load();  // simulates a restart
    EXPECT_NEAR(game.factory->TryGetAtPosition(dugAt)->HealthLeft(), 390, 2);
    EXPECT_EQ(game.factory->TryGetAtPosition(untouched)->HealthLeft(), 400);
}

TEST(Obstacles, AreFoundFromAnyOfTheirCells) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    ObstacleInstance& large = game.add({2, 2}, [] {
        ObstacleGridObject record;
        record.Size = {2, 2};
        return record;
    }());
    game.add({1, 3});
    game.load();
    EXPECT_EQ(game.factory->TryGetAtPosition({3, 3}), &large);
    EXPECT_EQ(game.factory->TryGetAtPosition({4, 3}), nullptr);
    EXPECT_EQ(game.factory->TryGetObstacleGroupCount({2, 3}), 4);
    EXPECT_EQ(game.factory->TotalCurrentObstacles(), 5);

    game.factory->DestroyObstacle({3, 2});
    game.pass(0.2);
    EXPECT_FALSE(game.factory->IsObstacleActive({2, 2}));
    EXPECT_EQ(game.factory->TryGetAtPositionIncludingDestroyedObstacles({3, 3}), &large);
    EXPECT_EQ(game.save->DestroyedObstacles, (std::vector<GridVector>{{2, 2}}));
}

TEST(Obstacles, WorkersDigAtTheWeakestBesideThemUnlessToldOtherwise) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    GateGridObject gate;
    gate.IdPos = {3, 2};
    game.factory->CreateInstance(gate, game.layout);
    game.add({2, 3});
    game.add({4, 3});
    game.load();
    const GridVector worker{3, 3}, nowhere;
    EXPECT_EQ(game.factory->TryGetAdjacentTargetForPosition(worker, nowhere),
              (GridVector{4, 3}));  // a tie, so the first one wins
    game.factory->TryGetAtPosition({2, 3})->ForceApplyDamage(1);
    EXPECT_EQ(game.factory->TryGetAdjacentTargetForPosition(worker, nowhere), (GridVector{2, 3}));
    EXPECT_EQ(game.factory->TryGetAdjacentTargetForPosition(worker, {1, 0}), (GridVector{4, 3}));
    EXPECT_EQ(game.factory->TryGetAdjacentTargetForPosition(worker, {0, 1}), (GridVector{2, 3}));
    game.factory->ForceTargetGateObstacles = true;
    EXPECT_EQ(game.factory->TryGetAdjacentTargetForPosition(worker, {1, 0}), gate.IdPos);
}

// The save comes from an older version of the game, with another health table and another layout.
TEST(Obstacles, KeepWhatWasDugOffWhenTheLevelChanges) {
    struct Case {
        const char* name;
        ObstacleData saved;
        double health;
    };
    const Case cases[] = {
        {"never attacked", {.HealthLeft = 70}, 1000},
        {"now has less health", {.HealthLeft = 1400, .HealthAtAttackStart = 1500}, 900},
        {"as it was", {.HealthLeft = 400, .HealthAtAttackStart = 1000}, 400},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        ObstaclesGame game(data);
        game.add({0, 0});
        game.save->ObstacleDataList.emplace_back(ObstacleData(each.saved));
        game.save->ObstacleDataList.emplace_back(ObstacleData{.HealthLeft = 5, .IdPos = {6, 60}});
        game.load();
        EXPECT_EQ(game.factory->TryGetAtPosition({0, 0})->HealthLeft(), each.health);
        EXPECT_EQ(game.save->ObstacleDataList.size(), 1u);
    }
}

TEST(Obstacles, HaveTheHealthOfTheirLevelAndKind) {
    ObstacleSettings settings;
    const LogRecorder log;
    settings.blockHpDefinitions = {{10, 20, 1000.5}};
    EXPECT_EQ(settings.GetObstacleHealthForLevel(1), 20);
    EXPECT_EQ(settings.GetObstacleHealthForLevel(2), 1000.5);
    EXPECT_EQ(settings.GetObstacleHealthForLevel(7), 1000.5);
    EXPECT_TRUE(log.has("Obstacle doesnt have a Health Value at index 7"));

    LevelLayout plain, own;
    own.StandardObstacleHealthMultiOverride = 2;
    own.CheckPointHealthMultiOverride = 3;
    ObstacleGridObject obstacle, treatBox;
    treatBox.ObstacleRewardType = ObstacleRewardTypes::TreatBoxA;
    GateGridObject gate, last;
    last.IsFinalGate = true;
    const struct {
        const char* name;
        const ObstacleGridObject& object;
        float plain, own;
    } cases[] = {
        {"obstacle", obstacle, 1, 2},
        {"treat box", treatBox, 1.5, 1.5},
        {"checkpoint", gate, 5, 3},
        {"last gate", last, 5, 5},
        {"generator", IncomeGeneratorGridObject(), 4, 4},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(settings.GetObstacleHealthMultiplier(each.object, plain), each.plain) << each.name;
        EXPECT_EQ(settings.GetObstacleHealthMultiplier(each.object, own), each.own) << each.name;
    }
}

TEST(Obstacles, CanBeClearedUpToTheNextGate) {
    const TemporaryFolder data;
    ObstaclesGame game(data);
    GateGridObject gates[2];
    gates[0].IdPos = {1, 4};
    gates[1].IdPos = {1, 9};
    for (const GateGridObject& gate : gates) game.factory->CreateInstance(gate, game.layout);
    for (const int z : {2, 3, 6}) game.add({0, z});
    game.load();
    game.wait(game.factory->ClearAllObstacles(ObstacleKinds::Obstacle, true));
    game.factory->ClearLastGate();
    game.pass(0.2);
    EXPECT_EQ(game.save->DestroyedObstacles, (std::vector<GridVector>{{0, 2}, {0, 3}, {1, 9}}));
}
