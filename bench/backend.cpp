#include <benchmark/benchmark.h>

#include "engine/storage/files.h"
#include "outside/store/BackendStore.h"

// A rich player's save on its way to the disk, until it would outlive a power cut. It is why the store has a thread.
static void StoreASave(benchmark::State& state) {
    const TemporaryFolder folder;
    BackendStore store(folder.path());
    const std::string player = store.Login("title", {.CreateAccount = true}, {}, 0).Result.PlayFabId;
    const std::string save = '"' + std::string(200'000, 'x') + '"';
    for (auto _ : state) store.UpdateUserData(player, {{"SaveData", save}});
}
BENCHMARK(StoreASave)->Unit(benchmark::kMillisecond);
