// Benchmarks of the tutorial: checking and arming its conditions, and showing a swipe.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/base/message.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/WorkerFactory.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"

// Arms the conditions of the tutorial's sections, then disables the tutorial so that no section starts.
static void watchAllChains(Driver& game) {
    FTUEService::FTUEEnabled = true;
    publish(CheckFTUEEvent());
    game.frame();
    FTUEService::FTUEEnabled = false;
}

static void tutorialTick(benchmark::State& state) {
    Driver game({.level = 12});
    watchAllChains(game);
    game.wait(1);
    auto& tutorial = game.service<FTUEService>();
    for (auto _ : state) tutorial.OnUpdate();
}
BENCHMARK(tutorialTick)->Unit(benchmark::kMicrosecond);

// The frame in which the tutorial's conditions are armed for the first time. It includes loading their files.
static void tutorialArming(benchmark::State& state) {
    Driver game({.level = 12});
    for (auto _ : state) watchAllChains(game);
}
BENCHMARK(tutorialArming)->Unit(benchmark::kMillisecond)->Iterations(1);

// Two of ten workers sway, so that the cut-outs around them in the tutorial's dark overlay move in each frame. With
// argument 0, the tutorial is off.
static void tutorialSwipeDrawn(benchmark::State& state) {
    const char* section = R"({"type": "FTUESection", "SectionId": "OnNewGameStart", "Steps": [{
        "type": "FTUEStep_MergeWorkers", "Dialogue": "Guide_Merge", "TargetsHandler": {"_darkenatorType": "Normal",
        "Targets": [{"type": "FTUETarget_LowestLevelWorker"}, {"type": "FTUETarget_HighestLevelWorker"}]}}]})";
    DrawnGame drawn({.level = 12, .content = {{"tutorial/sections/beginning/OnNewGameStart.json", section}}});
    auto& workers = drawn.game.service<WorkerFactory>();
    for (int i = 0; i < 10; ++i) {
        const GridVector cell = *drawn.game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, cell, -1, true);
    }
    FTUEService::FTUEEnabled = state.range(0) == 1;
    publish(RequestFTUEStartEvent{FTUESectionId::OnNewGameStart});
    drawn.frames(90);
    int frame = 0;
    for (auto _ : state) {
        const Vec3 sway{0, 0, ++frame / 20 % 2 ? 0.01f : -0.01f};
        for (const int index : {0, 9}) {
            SceneObject& worker = workers[index].Model()->object();
            worker.setPosition(worker.position() + sway);
        }
        drawn.frames();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(tutorialSwipeDrawn)
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(rounds(160));
