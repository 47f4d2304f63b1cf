// Benchmarks of workers: thirty dig at obstacles that do not break, or one of them is dragged around.
#include <benchmark/benchmark.h>

#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/workers_game.h"
#include "support/allocations.h"

// Adds rows of obstacles with a free row between them, and 30 workers in the free rows.
static void fill(WorkersGame& game) {
    for (int z = 4; z < 44; z += 2) {
        for (int x = 0; x < 7; ++x) game.addObstacle({x, z}, 90);
    }
    game.load();
    for (int i = 0; i < 30; ++i) game.addWorker({i % 7, 3 + i / 7 * 2}, i % 5);
    game.pass(3);
}

static void updateWorkers(benchmark::State& state) {
    const TemporaryFolder data;
    WorkersGame game(data);
    fill(game);
    const long before = allocations();
    for (auto _ : state) game.time().Tick();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(updateWorkers)->Unit(benchmark::kMicrosecond);

static void dragWorker(benchmark::State& state) {
    const TemporaryFolder data;
    WorkersGame game(data);
    fill(game);
    MovableMarkerModelBase& model = *(*game.factory)[0].Model();
    model.OnTouchDown({{0, 10, 3}, {0, -1, 0}});
    int frame = 0;
    for (auto _ : state) {
        const float x = float(++frame % 60) / 10;  // moves from cell to cell
        model.OnDragUpdate({{x, 10, 3}, {0, -1, 0}});
    }
}
BENCHMARK(dragWorker)->Unit(benchmark::kMicrosecond);
