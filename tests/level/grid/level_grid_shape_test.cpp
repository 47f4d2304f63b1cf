#include <gtest/gtest.h>

#include "core/save/SaveMessages.h"
#include "core/save/data/LevelStateData.h"
#include "core/save/data/PickupData.h"
#include "core/save/handed_sections.h"
#include "core/services_game.h"
#include "level/api/GateMessages.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/gates/CheckPointStatService.h"
#include "level/grid/LevelGridSettings.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/level_game.h"
#include "rewards/cards/TreatBoxService.h"
#include "support/log_recorder.h"

using Change = GridObjectChangedEvent::Type;

struct TestGroup : IGridBaseOccupiedGroup {
    explicit TestGroup(GroupType type) : type(type) {}
    const GroupType type;
    std::vector<GridVector> cells;
    GroupType GetGroupType() const override { return type; }
    bool IsPositionOccupied(GridVector pos, int, bool) const override {
        return std::ranges::find(cells, pos) != cells.end();
    }
    int TotalOccupiedBaseSlots() const override { return int(cells.size()); }
};

struct LevelGridTest : testing::Test {
    LevelGridState& build() {
        game.scope.get<ConfigService>().AddGlobalScriptables({settings});
        level.existing<LevelKit>((new SceneObject(level, "Kit"))->add<LevelKit>());
        kit().BaseContainer = &kit().object().addChild("Base");
        level.service<CheckPointStatService>();
        level.service<TreatBoxService>();
        level.service<TestCards, ICardInfo>();
        level.eager<LevelGridState, IGridStateInfoProvider>();
        level.build();
        auto& grid = level.get<LevelGridState>();
        grid.RegisterOccupiedGroup(workers);
        grid.RegisterTemporaryOccupiedGroup(boxes);
        return grid;
    }

    // Marks cells as occupied (o) or blocked (#). The last string is row 0.
    void draw(const std::vector<std::string>& rows) {
        for (int z = 0; z < int(rows.size()); ++z) {
            const std::string& row = rows[rows.size() - 1 - z];
            for (int x = 0; x < int(row.size()); ++x) {
                if (row[x] == 'o') publish(GridObjectChangedEvent{Change::Spawned, {{x, z}}});
                if (row[x] == '#') publish(GridObjectChangedEvent{Change::Blocked, {{x, z}}});
            }
        }
    }
    void loadSave() {
        HandedSections sections;
        sections.add(save);
        sections.add(Record<AllTreatBoxSaveData>());
        sections.handOut();
        publish(SaveDataLoadedEvent());
    }
    void openGate(GridVector pos, bool isFinal = false) {
        grid.AddGateOpened(1);
        publish(GateOpenedEvent{.Pos = pos, .IsFinalGate = isFinal});
    }
    LevelKit& kit() { return level.get<LevelKit>(); }

    TemporaryFolder data;
    ServicesGame game{data};
    LevelGridSettings settings;
    Scope level{"Level", &game.scope};
    TestGroup workers{GroupType::Workers}, boxes{GroupType::Boxes};
    Saved<LevelStateData> save{new LevelStateData};
    LevelGridState& grid = build();
};

TEST_F(LevelGridTest, KnowsWhatIsTaken) {
    draw({"..o..#.",  // row 1
          "......."});
    EXPECT_FALSE(grid.IsGridPositionEmpty({2, 1}));
    EXPECT_FALSE(grid.IsGridPositionEmpty({5, 1}));
    EXPECT_TRUE(grid.IsGridPositionEmpty({3, 1}));
    EXPECT_TRUE(grid.IsNextToUnOccupiedPosition({2, 0}));

    // If one of an object's cells is already occupied, the object gets none of them.
    publish(GridObjectChangedEvent{Change::Spawned, {{1, 1}, {2, 1}}});
    publish(GridObjectChangedEvent{Change::Blocked, {{2, 1}, {3, 1}}});
    EXPECT_TRUE(grid.IsGridPositionEmpty({1, 1}));
    EXPECT_TRUE(grid.IsGridPositionEmpty({3, 1}));

    publish(GridObjectChangedEvent{Change::Destroyed, {{2, 1}}});
    EXPECT_TRUE(grid.IsGridPositionEmpty({2, 1}));
    const LogRecorder log;
    publish(GridObjectChangedEvent{});
    EXPECT_TRUE(log.has("GridObjectChangedEvent has no occupyingPositions set!"));

    const struct {
        GridVector cell;
        bool inside;
    } cases[] = {{{3, -2}, true}, {{3, -3}, false}, {{-1, 0}, false}, {{7, 0}, false}, {{6, 1}, true}, {{6, 2}, false}};
    for (const auto& each : cases)
        EXPECT_EQ(grid.IsGridPositionWithinBounds(each.cell), each.inside) << each.cell.ToString();
}

TEST_F(LevelGridTest, TheBaseMovesToTheGateThatWasOpened) {
    draw(
        {"ooooooo", ".......", ".......", "#ooooo#", "#ooooo#", ".......", ".......", ".......", ".......", "......."});
    grid.RegisterGatePositionGroup({{1, 5}, {1, 20}});
    loadSave();
    kit().BaseContainer->setPosition({3, 0, -1});
    EXPECT_EQ(grid.CurrentBasePositionZ(), 0);
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), (GridVector{0, -2}));

    for (int x = 1; x < 6; ++x) publish(GridObjectChangedEvent{Change::Destroyed, {{x, 5}, {x, 6}}});
    openGate({1, 5});
    EXPECT_EQ(save->BaseGridPosition, (GridVector{1, 5}));
    EXPECT_EQ(kit().BaseContainer->position(), (Vec3{3, 0, 8}));
    for (const GridVector cell : {GridVector{1, 5}, {5, 5}, {1, 6}, {5, 6}}) {
        EXPECT_TRUE(grid.IsGridPositionEmpty(cell)) << cell.ToString();
        EXPECT_FALSE(grid.IsGridPositionPassable(cell)) << cell.ToString();
        EXPECT_FALSE(grid.IsClearPathBetweenGridPositions({0, 0}, cell)) << cell.ToString();
    }
    EXPECT_FALSE(grid.IsGridPositionEmpty({6, 6}));
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), (GridVector{0, 7}));

    openGate({1, 20}, true);
    EXPECT_EQ(save->BaseGridPosition, (GridVector{1, 5}));
}

TEST_F(LevelGridTest, ASavedBaseIsThereAgainUnlessItsGateHasMoved) {
    publish(GridObjectChangedEvent{Change::Spawned, {{0, 20}}});  // makes the level longer
    grid.RegisterGatePositionGroup({{1, 5}});
    save->BaseGridPosition = {1, 5};
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), std::nullopt);  // no save has been loaded yet
    loadSave();
    EXPECT_FALSE(grid.IsGridPositionPassable({3, 6}));
    EXPECT_EQ(kit().BaseContainer->position().z, 8);

    grid.RegisterGatePositionGroup({{1, 6}});  // a new map has one more row in front of the gate
    loadSave();
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), (GridVector{0, -2}));
}

TEST_F(LevelGridTest, WorkersStayBeforeTheNextGate) {
    draw({"ooooooo", ".......", ".......", ".......", "#ooooo#", ".......", "......."});
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 5}));  // no gates are registered yet
    grid.RegisterGatePositionGroup({{1, 2}, {1, 6}});
    EXPECT_EQ(grid.MaxOccupiedZ(), 2);
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 1}));
    EXPECT_FALSE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 5}));
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 5}, GroupType::All, false));
    EXPECT_FALSE(grid.IsGridPositionAccessible({3, 5}));

    boxes.cells = {{3, 1}};
    EXPECT_FALSE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 1}, GroupType::NonMarkers));
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 1}, GroupType::Workers));
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositionsOrAnyAdjacentTiles({0, 0}, {3, 2}, GroupType::None));
    EXPECT_FALSE(grid.IsClearPathBetweenGridPositionsOrAnyAdjacentTiles({0, 0}, {3, 2}));

    openGate({1, 2});
    EXPECT_EQ(grid.MaxOccupiedZ(), 6);
    EXPECT_TRUE(grid.IsClearPathBetweenGridPositions({0, 0}, {3, 5}));
    EXPECT_EQ(grid.GetCheckpointIndex({1, 6}), 1);
    EXPECT_EQ(grid.GetCheckpointIndex({2, 4}), -1);
}

TEST_F(LevelGridTest, FindsRoomForNewWorkers) {
    settings.MaxBaseOccupiedCountLimit = 4;
    draw({"ooooooo", ".......", "oo.oooo"});
    grid.RegisterGatePositionGroup({{0, 2}});
    loadSave();
    workers.cells = {{0, -2}, {1, -2}, {6, -1}};
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), (GridVector{2, -2}));
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation({{2, -2}}), (GridVector{3, -2}));
    // The second row is searched from right to left.
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation({}, false, 5), (GridVector{5, -1}));
    EXPECT_EQ(grid.TryGetNearestAvailableSpawnLocation({1, 0}), (GridVector{2, 0}));
    EXPECT_EQ(grid.TryGetNearestAvailableSpawnLocation({6, 0}), (GridVector{6, 1}));

    workers.cells.push_back({2, -2});
    EXPECT_FALSE(grid.HasFreeSpawnSlots());
    EXPECT_EQ(grid.TryGetAvailableSpawnLocation(), std::nullopt);
    EXPECT_EQ(grid.TryGetNearestAvailableSpawnLocation({3, -2}), std::nullopt);
    EXPECT_EQ(grid.TryGetNearestAvailableSpawnLocation({3, -2}, {}, true), (GridVector{3, -2}));
}

TEST_F(LevelGridTest, AFullLevelIsSearchedOnce) {
    draw(std::vector<std::string>(200, "ooooooo"));
    grid.RegisterGatePositionGroup({{0, 199}});
    loadSave();
    for (int z = -2; z < 0; ++z)
        publish(GridObjectChangedEvent{Change::Blocked, {{0, z}, {1, z}, {2, z}, {3, z}, {4, z}, {5, z}, {6, z}}});
    // This would take forever if the search visited cells more than once.
    EXPECT_EQ(grid.TryGetNearestAvailableSpawnLocation({3, 100}), std::nullopt);
}

TEST_F(LevelGridTest, FindsTheNearestCellToLandOn) {
    draw({"ooooooo", "...o...", "ooooooo", "ooooooo"});
    grid.RegisterGatePositionGroup({{0, 3}});
    EXPECT_EQ(grid.TryGetNearestPassableGridPosition({3, 2}), (GridVector{2, 2}));  // a tie, so the first column wins
    EXPECT_EQ(grid.TryGetNearestPassableGridPosition({3, 2}, [](GridVector cell) { return cell.x > 4; }),
              (GridVector{5, 2}));
    const auto notNear = [](GridVector cell) { return cell.x == 3 + 3 || cell.x == 0; };
    EXPECT_EQ(grid.TryGetNearestPassableGridPosition({3, 2}, notNear, true), (GridVector{0, 2}));
    EXPECT_EQ(grid.TryGetNearestPassableGridPosition(
                  {3, 2}, [](GridVector cell) { return cell.x == 6; }, true),
              std::nullopt);  // a limited search covers three columns to the left, but only two to the right
}

TEST_F(LevelGridTest, TheWayToAGateLeadsThroughWeakObstacles) {
    draw({"#ooooo#",  // row 2
          "ooooooo",  // row 1
          "oo.oooo"});
    const auto health = [&](GridVector cell) {
        return grid.IsGridPositionEmpty(cell) ? 0.0 : cell.x == 5 ? 1.0 : 100.0;
    };
    const std::vector<GridVector> gate{{1, 2}, {2, 2}, {3, 2}, {4, 2}, {5, 2}};
    const auto path = grid.GetPathThroughObstacles({}, gate, [](GridVector) { return true; }, health);
    ASSERT_FALSE(path.empty());
    EXPECT_EQ(path.front(), (GridVector{3, -2}));
    EXPECT_EQ(path.back(), (GridVector{5, 2}));
    EXPECT_EQ(path[path.size() - 2], (GridVector{5, 1}));
    EXPECT_TRUE(grid.GetPathThroughObstacles({}, gate, [](GridVector) { return false; }, health).empty());
    // The path to a cell behind the gate leads through the gate, not through the barriers next to it.
    const auto beyond = grid.GetPathThroughObstacles({}, {{0, 3}}, [](GridVector) { return true; }, health);
    EXPECT_NE(std::ranges::find(beyond, GridVector{5, 2}), beyond.end());
}
