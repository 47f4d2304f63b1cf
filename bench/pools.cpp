#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/AddressableFactory.h"

static constexpr const char* effect = "particles/Break";

static void prefabSpawned(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    for (auto _ : state) {
        spawn(effect, scope).destroy();
        game.frame(0);
    }
}
BENCHMARK(prefabSpawned)->Unit(benchmark::kMicrosecond);

static void prefabPooled(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    for (auto _ : state) {
        AddressableFactory::ReturnPooledAsset(AddressableFactory::GetPooledAsset(effect, scope));
        game.frame(0);
    }
}
BENCHMARK(prefabPooled)->Unit(benchmark::kMicrosecond);
