#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"
#include "level/level_game.h"
#include "level/paths/AStarPathfinder.h"
#include "level/paths/FindOptimalPath.h"
#include "level/paths/LevelDistribution.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// The obstacles w, o and s have 50, 70 and 10,000 health.
struct PathfinderTest : testing::Test {
    TemporaryFolder data;
    ObstaclesGame game{data};
    ContentFolder content{{"Levels.json", R"({"type": "LevelLayoutSet", "levels": ["Maze"]})"},
                          {"Maze.json", R"({"type": "LevelLayout",
        "Map": ["#GGGGG#",
                "#GGGGG#",
                "#s##.M#",
                "#.FFoo.",
                "#wFF#s.",
                "..o..s."],
        "Legend": {"#": {"Barrier": {}},
                   "w": {"Obstacle": {}},
                   "o": {"Obstacle": {"LevelIndex": 1}},
                   "s": {"Obstacle": {"LevelIndex": 2}},
                   "M": {"MetaObstacle": {}},
                   "F": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}}},
                   "G": {"Gate": {"Size": {"x": 5, "z": 2}}}}})"}};
    LogRecorder log;
    Scope paths{"Paths", game.level.get()};

    PathfinderTest() {
        game.settings.blockHpDefinitions = {{50, 70, 10000}};
        const LevelLayout& maze = *Asset<LevelLayout>("Maze");
        for (const auto& each : maze.Obstacles) game.factory->CreateInstance(each, maze);
        for (const auto& each : maze.IncomeGenerators) game.factory->CreateInstance(each, maze);
        for (const auto& each : maze.Gates) game.factory->CreateInstance(each, maze);
        for (const auto& each : maze.MetaObstacles) game.factory->CreateInstance(each, maze);
        game.scope.get<ConfigService>().AddDynamicScriptables({Asset<LevelLayoutSet>("Levels")}, "Default");
        paths.eager<LevelDistribution, ILevelDistribution>();
        paths.eager<AStarPathfinder, IPathfinder>();
        paths.build();
    }
    ILevelDistribution& map() { return paths.get<ILevelDistribution>(); }
    IPathfinder& finder() { return paths.get<IPathfinder>(); }
    std::string drawn() {
        std::string text;
        for (int z = map().Depth() - 1; z >= 0; --z) {
            for (int x = 0; x < map().Width(); ++x) text += ".#FoM"[int(map()[{x, z}])];
            text += '\n';
        }
        return text;
    }
};

TEST_F(PathfinderTest, AMagicObstacleThatWasClearedOnAnEarlierVisitIsNotInTheWay) {
    game.save->DestroyedObstacles = {{5, 3}};
    game.load();
    EXPECT_TRUE(finder().GetPathBetweenPoints({5, 3}, {6, 0}));
}

TEST_F(PathfinderTest, TheMapFollowsTheObstaclesThatBreak) {
    EXPECT_EQ(drawn(), "");
    EXPECT_FALSE(finder().GetPathBetweenPoints({0, 0}, {1, 0}));
    game.save->DestroyedObstacles = {{1, 1}};  // broken on an earlier visit to the level
    game.load();
    EXPECT_EQ(drawn(), "#ooooo#\n#ooooo#\n#o##.M#\n#.FFoo.\n#.FF#o.\n..o..o.\n");
    EXPECT_EQ((map()[{3, -1}]), CellType::None);
    EXPECT_THROW((map()[{-1, -2}]), Error);

    for (const GridVector cell : {GridVector{5, 1}, {2, 1}, {1, 4}}) game.factory->DestroyObstacle(cell);
    game.pass(1);
    EXPECT_EQ(drawn(), "#.....#\n#.....#\n#o##.M#\n#.FFoo.\n#.FF#..\n..o..o.\n");
}

TEST_F(PathfinderTest, AWayCostsTheHealthInIt) {
    game.load();
    const auto way = finder().GetPathBetweenPoints({1, 0}, {1, 2});
    ASSERT_TRUE(way);
    EXPECT_EQ(way->path, (std::vector<GridVector>{{1, 0}, {1, 1}, {1, 2}}));
    EXPECT_EQ(way->totalHealth, 50);
    // The search heads straight for the target, so it misses a cheaper path (140) that starts by moving away.
    EXPECT_EQ(finder().GetPathBetweenPoints({0, 0}, {4, 3})->totalHealth, 210);
    EXPECT_EQ(finder().GetPathBetweenPoints({0, 0}, {1, 2}, [](const ObstacleInstance&) { return 3; })->totalHealth, 3);

    EXPECT_FALSE(finder().GetPathBetweenPoints({0, 0}, {2, 2}));
    EXPECT_EQ(log.text(), "");
    EXPECT_FALSE(finder().GetPathBetweenPoints({2, 2}, {0, 0}));
    EXPECT_TRUE(log.has("[AStarPathfinder] Unable to find path, starting point is impassable"));
    EXPECT_THROW(finder().GetPathBetweenPoints({7, 0}, {0, 0}), Error);
    EXPECT_THROW(finder().GetPathBetweenPoints({0, 0}, {0, 6}), Error);
}

TEST_F(PathfinderTest, FindsCellsByWhatItCostsToReachThem) {
    game.load();
    using Cells = std::vector<GridVector>;
    const auto each = [](const ObstacleInstance&) { return 1; };
    // The cells that are one obstacle away, in map order.
    const Cells one =
        finder().TryGetClosestToCost({.start = {0, 0}, .targetCost = 1, .maxPoints = 99, .tolerance = 1}, each);
    EXPECT_EQ(one, (Cells{{2, 0}, {5, 0}, {1, 1}, {5, 1}, {1, 2}, {5, 2}}));
    const Cells inRows = finder().TryGetClosestToCost(
        {.start = {0, 0}, .targetCost = 60, .maxPoints = 2, .minDepthBounds = 0, .maxDepthBounds = 2});
    EXPECT_EQ(inRows, (Cells{{2, 0}, {3, 0}}));
    EXPECT_TRUE(finder().TryGetClosestToCost({.start = {0, 0}, .targetCost = 1}).empty());
}

// Paths start in the lower left corner of the map. A digit is the cost of a cell, and # is impassable.
TEST(FindOptimalPath, TakesTheCheapestWayToTheBestDestination) {
    const struct {
        const char* name;
        std::vector<std::string> map;
        std::vector<GridVector> destinations;
        std::vector<GridVector> path;
    } cases[] = {
        {"around what is expensive", {"000", "090"}, {{2, 0}}, {{0, 0}, {0, 1}, {1, 1}, {2, 1}, {2, 0}}},
        {"through it when that is cheaper", {"555", "090"}, {{2, 0}}, {{0, 0}, {1, 0}, {2, 0}}},
        {"the cheaper one", {"200", "000"}, {{0, 1}, {2, 1}}, {{0, 0}, {1, 0}, {2, 0}, {2, 1}}},
        {"the nearer one of two", {"000", "000"}, {{2, 0}, {0, 1}}, {{0, 0}, {0, 1}}},
        {"the first one of two", {"000", "000"}, {{0, 1}, {1, 0}}, {{0, 0}, {0, 1}}},
        {"into what cannot be entered", {"###", "0#0"}, {{0, 1}}, {{0, 0}, {0, 1}}},
        {"nowhere", {"###", "0#0"}, {{2, 0}}, {}},
        {"very expensive", {"###", "0#0"}, {{1, 0}}, {{0, 0}, {1, 0}}},
    };
    for (const auto& each : cases) {
        const auto at = [&](GridVector cell) {
            return cell.x < 0 || cell.x > 2 || cell.z < 0 || cell.z > 1 ? '#' : each.map[1 - cell.z][cell.x];
        };
        const auto path = FindOptimalPath(
            {0, 0}, each.destinations, [&](GridVector cell) { return at(cell) != '#'; },
            [&](GridVector cell) { return at(cell) == '#' ? 1e12 : at(cell) - '0'; });
        EXPECT_EQ(path, each.path) << each.name;
    }
}
