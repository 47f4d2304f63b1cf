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

// Boxes that stand on these cells.
struct TestBoxes : IGridBaseOccupiedGroup {
    std::vector<GridVector> cells;
    GroupType GetGroupType() const override { return GroupType::Boxes; }
    bool IsPositionOccupied(GridVector pos, int, bool) const override {
        return std::find(cells.begin(), cells.end(), pos) != cells.end();
    }
    int TotalOccupiedBaseSlots() const override { return 0; }
};

// A level of ten rows with workers, as they are in the game, over a save that outlives it.
struct WorkersGame : ServicesGame {
    explicit WorkersGame(const TemporaryFolder& data);
    void load();  // hands out the save; a second time it is the next start of the program
    void pass(double seconds);

    ObstacleInstance& addObstacle(GridVector pos, int level = 0);
    WorkerInstanceBase& addWorker(GridVector pos, int level = 0);
    WorkerInstanceBase* at(GridVector pos) { return factory->TryGetWorkerAtPosition(pos); }

    // A finger on the ground. It touches the middle of a worker and drags it over these cells.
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
