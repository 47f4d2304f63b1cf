#include "level/level_game.h"

#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "core/save/handed_sections.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "level/api/WorkerMessages.h"
#include "level/layout/LevelObjectFactory.h"

void TestWorker::UpdateTargetPosEvent(bool userInput) {
    publish(WorkerTargetAssignmentChangedEvent{target, target, userInput, splashDps > 0});
}

TestWorkers::TestWorkers() {
    on([this](const ObstacleDestroyedEvent& gone) {
        const auto& cells = gone.occupyingPositions;
        for (TestWorker& worker : workers) {
            if (!worker.target || std::ranges::find(cells, *worker.target) == cells.end()) continue;
            const auto old = worker.target;
            worker.target.reset();
            if (!next.empty()) worker.target = next.front();
            publish(WorkerTargetAssignmentChangedEvent{worker.target, old, false, worker.splashDps > 0});
        }
        if (!next.empty()) next.erase(next.begin());
    });
}

std::vector<IWorker*> TestWorkers::GetWorkersApplyingSplashDMGToPosition(const std::vector<GridVector>& cells) const {
    std::vector<IWorker*> splashing;
    for (const TestWorker& worker : workers) {
        const bool reaches = worker.splashDps > 0 && worker.target && std::ranges::any_of(cells, [&](GridVector cell) {
                                 return GridVector::AreAdjacentGridPositions(cell, *worker.target);
                             });
        if (reaches) splashing.push_back(const_cast<TestWorker*>(&worker));
    }
    return splashing;
}

TestWorker& TestWorkers::add(GridVector target, double dps, double splashDps) {
    TestWorker& worker = workers.emplace_back();
    worker.target = target;
    worker.dps = dps;
    worker.splashDps = splashDps;
    worker.UpdateTargetPosEvent(false);
    return worker;
}

void TestVizeDozid::DisableDizur() {
    if (!std::exchange(active, false)) return;
    publish(RefreshAllObstacleDamageEvent());
}

ObstaclesGame::ObstaclesGame(const TemporaryFolder& data) : ServicesGame(data) {
    settings.blockHpDefinitions = {{1000, 100}};
    scope.get<ConfigService>().AddDynamicScriptables({settings}, ConfigService::DEFAULT_ID);
    time().StartTickOnUpdate();
    build();
}

void ObstaclesGame::build() {
    level.reset();
    level = std::make_unique<Scope>("Level", &scope);
    struct Pets : TestWorkers {
        Pets() { type = WorkerTypes::PetWumble; }
    };
    level->eager<TestWorkers, Many<IWorkerInfoProviderBase>>();
    level->eager<Pets, Many<IWorkerInfoProviderBase>>();
    level->service<EmptyGrid, IGridStateInfoProvider>();
    level->service<TestCards, ICardInfo>();
    level->service<TestVizeDozid, IVizeDozidService>();
    level->service<NoBoneRace, IJubbleBoneRaceService>();
    level->eager<ObstacleFactory, ITargetInfoProvider>();
    level->service<LevelObjectFactory>();
    level->service<SystemUnlockingService>();
    level->eager<ObstacleController, Many<IDecisionPointTimeProvider>>();
    level->build();
    factory = &level->get<ObstacleFactory>();
    controller = &level->get<ObstacleController>();
    workers = &level->get<TestWorkers>();
    pets = &level->get<Pets>();
}

ObstacleInstance& ObstaclesGame::add(GridVector pos, ObstacleGridObject record) {
    record.IdPos = pos;
    return *factory->CreateInstance(records.emplace_back(record), layout);
}

void ObstaclesGame::load() {
    if (factory->HasSaveData()) {
        build();
        for (const ObstacleGridObject& record : records) factory->CreateInstance(record, layout);
    }
    HandedSections sections;
    sections.add(save);
    sections.add(systems);
    sections.handOut();
    publish(SaveDataLoadedEvent());
}

void ObstaclesGame::pass(double seconds) {
    for (double passed = 0; passed < seconds - 0.05; passed += 0.1) game.frame(0.1);
}
