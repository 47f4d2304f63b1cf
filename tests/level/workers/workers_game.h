#pragma once
#include <deque>

#include "core/save/data/ObstacleSetData.h"
#include "core/services_game.h"
#include "level/grid/IGridBaseOccupiedGroup.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerController.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "support/log_recorder.h"

// Fake boxes that occupy these cells.
struct TestBoxes : IGridBaseOccupiedGroup {
    std::vector<GridVector> cells;
    GroupType GetGroupType() const override { return GroupType::Boxes; }
    bool IsPositionOccupied(GridVector pos, int, bool) const override {
        return std::find(cells.begin(), cells.end(), pos) != cells.end();
    }
    int TotalOccupiedBaseSlots() const override { return 0; }
};

// A level of ten rows, with the game's real workers. Its save outlives the level, so that load() can simulate a
// restart.
struct WorkersGame : ServicesGame {
    explicit WorkersGame(const TemporaryFolder& data);
    void load();  // loads the save; further calls simulate a restart of the game
    void pass(double seconds);

    ObstacleInstance& addObstacle(GridVector pos, int level = 0);
    WorkerInstanceBase& addWorker(GridVector pos, int level = 0);
    WorkerInstanceBase* at(GridVector pos) { return factory->TryGetWorkerAtPosition(pos); }

    // These functions simulate a finger that touches a worker and drags it from cell to cell.

    void hold(WorkerInstanceBase& worker);
    void move(GridVector cell);
    void release();
    void drag(WorkerInstanceBase& worker, std::initializer_list<GridVector> cells);

    Saved<WorkforceData> workforce{new WorkforceData};
    Saved<ObstacleSetData> obstacles{new ObstacleSetData};
    Saved<LevelStateData> levelState{new LevelStateData};
    LevelLayout layout;
    std::deque<ObstacleGridObject> records;
    TestBoxes boxes;
    std::unique_ptr<Scope> level;
    WorkerFactory* factory = nullptr;
    WorkerController* controller = nullptr;
    WorkerMergeResolutionHandler* merging = nullptr;

private:
    void build();
    Ref<MovableMarkerModelBase> _held;
    GridVector _finger;
};
