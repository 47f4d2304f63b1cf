// The whole game in a level of 45 rows with thirty workers: its frames, and a night away.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "core/startup/ServiceUtilities.h"
#include "core/startup/started_game.h"
#include "core/time/TimeMessages.h"
#include "level/objects/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"

namespace {
// Every other row is full of sweets, `rows` of them; the workers stand between, on both sides of what they dig at.
struct FullLevel : StartedGame {
    FullLevel(const TemporaryFolder& data, int rows, int levelIndex) : StartedGame(data) {
        std::string map = R"("#EEEEE#", "#EEEEE#")";
        for (int row = 42; row > 0; --row) map += row % 2 && row / 2 < rows ? R"(, "ooooooo")" : R"(, ".......")";
        map += format(R"(, "....... {}")", levelIndex);
        addContent("levels/MainLevels.json", R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
            "levels": ["levels/Full"]})");
        addContent("levels/Full.json", format(R"({{"type": "LevelLayout", "Map": [{}],
            "Legend": {{"o": {{"Obstacle": {{}}}}, "#": {{"Barrier": {{}}}},
                "E": {{"Gate": {{"Size": {{"x": 5, "z": 2}}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}}}}}})",
                                              map));
        start();
        auto& workers = ServiceUtilities::GetServiceItem<WorkerFactory>();
        for (int i = 0; i < 30; ++i)
            workers.CreateNewWorkerInstance(i % 10, RewardBoxTypes::None, {i % 7, i / 7 * 2}, -1, true);
        run(5);
    }
    size_t obstacles() { return ServiceUtilities::GetServiceItem<ObstacleFactory>().RemainingObstaclesByList().size(); }
};
}  // namespace

static void levelFrame(benchmark::State& state) {
    const TemporaryFolder data;
    FullLevel level(data, 22, 90);
    const long before = allocations();
    for (auto _ : state) level.game.frame(1.0 / 60);
    state.counters["allocations"] =
        benchmark::Counter(double(allocations() - before), benchmark::Counter::kAvgIterations);
    state.counters["obstacles"] = double(level.obstacles());
}
BENCHMARK(levelFrame)->Unit(benchmark::kMicrosecond);

static void nightAway(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const TemporaryFolder data;
            FullLevel level(data, 9, 15);
            const size_t before = level.obstacles();
            state.ResumeTiming();
            publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
            level.game.frame(1.0 / 60);
            state.PauseTiming();
            state.counters["obstacles"] = double(before);
            state.counters["broken"] = double(before - level.obstacles());
        }
        state.ResumeTiming();
    }
}
BENCHMARK(nightAway)->Unit(benchmark::kMillisecond)->Iterations(20);
