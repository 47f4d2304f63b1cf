#pragma once
#include <deque>

#include "ads/api/IVizeDozidService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/services_game.h"
#include "events/bonerace/without_race.h"
#include "level/api/IWorker.h"
#include "level/api/ObstacleMessages.h"
#include "level/grid/empty_grid.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleSettings.h"
#include "rewards/cards/ICardInfo.h"

struct TestWorker : IWorker {
    GridVector pos;
    std::optional<GridVector> target;
    double dps = 0, splashDps = 0;
    int64_t lastWork = 0;

    GridVector Pos() const override { return pos; }
    bool Locked() const override { return false; }
    std::optional<GridVector> TargetPos() const override { return target; }
    double TotalDirectDPS() const override { return dps; }
    double TotalSplashDPS() const override { return splashDps; }
    int64_t LastWorkTimeTicks() const override { return lastWork; }
    void SetLastWorkTimeTicks(int64_t ticks) override { lastWork = ticks; }
    void UpdateTargetPosEvent(bool userInput) override;
};

// Fake workers. When an obstacle breaks, its workers continue with the first obstacle in `next`, if there is one.
struct TestWorkers : LivingObject, IWorkerInfoProviderBase {
    TestWorkers();
    ~TestWorkers() override { end(); }
    WorkerTypes WorkerType() const override { return type; }
    int TotalActiveWorkers() const override { return int(workers.size()); }
    IWorker& operator[](int index) const override { return const_cast<TestWorker&>(workers[index]); }
    std::vector<IWorker*> GetWorkersApplyingSplashDMGToPosition(const std::vector<GridVector>& cells) const override;
    TestWorker& add(GridVector target, double dps, double splashDps = 0);

    WorkerTypes type = WorkerTypes::Normal;
    std::deque<TestWorker> workers;
    std::vector<GridVector> next;
};

// Fake cards that change a single stat: `owned`.
struct TestCards : LivingObject, ICardInfo {
    std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool) const override {
        return stat == owned ? std::optional(value) : std::nullopt;
    }
    std::optional<double> TryGetCardValue(std::string_view) const override { return {}; }
    CardStatTypes owned = CardStatTypes::DirectIncomeMultiplier;
    double value = 1;
};

struct TestVizeDozid : LivingObject, IVizeDozidService {
    bool VizeDozidActive() const override { return active; }
    double DPSMultiplier() const override { return active ? 2 : 1; }
    DateTime GetExpireTime() const override { return active ? expires : clock->Now(); }
    void DisableDizur() override;
    bool active = false;
    DateTime expires;
    Inject<ITimeService> clock;
};

// A level that contains only obstacles. Its save outlives the level, so that load() can simulate a restart. The clock
// only advances when a test runs frames or moves it.
struct ObstaclesGame : ServicesGame {
    explicit ObstaclesGame(const TemporaryFolder& data);
    ObstacleInstance& add(GridVector pos, ObstacleGridObject record = {});
    void load();  // loads the save; further calls simulate a restart of the game
    void pass(double seconds);

    ObstacleSettings settings;
    LevelLayout layout;
    std::deque<ObstacleGridObject> records;
    Saved<ObstacleSetData> save{new ObstacleSetData};
    Saved<SystemUnlockSaveData> systems{new SystemUnlockSaveData};
    std::unique_ptr<Scope> level;
    ObstacleFactory* factory = nullptr;
    ObstacleController* controller = nullptr;
    TestWorkers *workers = nullptr, *pets = nullptr;

private:
    void build();
};
