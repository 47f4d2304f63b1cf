#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/scene/template.h"
#include "presentation/assets/AddressableFactory.h"

static constexpr const char* effect = "particles/Break";

static void templateSpawned(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    for (auto _ : state) {
        spawn(effect, scope).destroy();
        game.frame(0);
    }
}
BENCHMARK(templateSpawned)->Unit(benchmark::kMicrosecond);

static void templatePooled(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    for (auto _ : state) {
        AddressableFactory::ReturnPooledAsset(AddressableFactory::GetPooledAsset(effect, scope));
        game.frame(0);
    }
}
BENCHMARK(templatePooled)->Unit(benchmark::kMicrosecond);
