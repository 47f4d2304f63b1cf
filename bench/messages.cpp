#include <benchmark/benchmark.h>

#include <memory>

#include "engine/base/living_object.h"

// Compares publishing a message to ten subscribers with ten plain virtual calls.

struct Tapped {
    int position = 0;
};
struct Hearer : LivingObject {
    int sum = 0;
    virtual void Hear(const Tapped& message) { sum += message.position; }
    void Subscribe() { on(&Hearer::Hear); }
};
struct OtherHearer : Hearer {
    void Hear(const Tapped& message) override { sum -= message.position; }
};

struct Hearers {
    Game game;
    std::vector<std::unique_ptr<Hearer>> list;
    Hearers() {
        for (int i = 0; i < 10; ++i) {
            list.push_back(i % 2 ? std::make_unique<Hearer>() : std::make_unique<OtherHearer>());
            list.back()->Subscribe();
        }
    }
};

static void PublishToTen(benchmark::State& state) {
    Hearers hearers;
    Tapped message{3};
    for (auto _ : state) {
        benchmark::DoNotOptimize(message);
        publish(message);
    }
}
BENCHMARK(PublishToTen);

static void TenVirtualCalls(benchmark::State& state) {
    Hearers hearers;
    Tapped message{3};
    for (auto _ : state) {
        benchmark::DoNotOptimize(message);
        for (auto& hearer : hearers.list) hearer->Hear(message);
    }
}
BENCHMARK(TenVirtualCalls);
