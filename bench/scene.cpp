#include "engine/scene/scene.h"

#include <benchmark/benchmark.h>

#include <memory>

#include "engine/base/scope.h"

// Compares a frame of 10,000 objects, each with one updating component, with 10,000 plain virtual calls.

struct Counter : Component {
    int count = 0;
    void Update() override { ++count; }
};
struct PlainCounter {
    int count = 0;
    virtual ~PlainCounter() = default;
    virtual void update() { ++count; }
};

static void TenThousandUpdates(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    for (int i = 0; i < 10000; ++i) (new SceneObject(scope))->add<Counter>();
    game.frame(0.01);
    for (auto _ : state) game.frame(0.01);
}
BENCHMARK(TenThousandUpdates);

static void TenThousandVirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<PlainCounter>> counters;
    for (int i = 0; i < 10000; ++i) counters.push_back(std::make_unique<PlainCounter>());
    for (auto _ : state) {
        for (auto& counter : counters) counter->update();
    }
}
BENCHMARK(TenThousandVirtualCalls);
