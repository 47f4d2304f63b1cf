#include <benchmark/benchmark.h>

#include <chrono>

#include "backend/api/RemoteConfigMessages.h"
#include "backend/cloud_game.h"
#include "backend/cohorting/CohortingService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/save/IPlayerDataService.h"
#include "engine/storage/files.h"
#include "once.h"
#include "outside/RemoteConfigClient.h"
#include "outside/database/BackendStore.h"
#include "support/driver.h"
#include "support/orders.h"

// Stores a rich player's save so that a power cut cannot lose it. This takes so long that the store has its own thread.
static void StoreASave(benchmark::State& state) {
    const TemporaryFolder folder;
    BackendStore store(folder.path());
    const std::string player = store.Login("title", {.CreateAccount = true}, {}, 0).Result.PlayFabId;
    const std::string save = '"' + std::string(200'000, 'x') + '"';
    for (auto _ : state) store.UpdateUserData(player, {{"SaveData", save}});
}
BENCHMARK(StoreASave)->Unit(benchmark::kMillisecond);

static void ApplyAChangeDocument(benchmark::State& state) {
    std::string document;
    for (int level = 0; level < 20; ++level) {
        const Game game;
        document +=
            format(R"({}"{}": [)", level ? "]," : "{", ContentFiles::addresses("levels/main/").at(size_t(level)));
        for (int i = 0; i < 10; ++i) document += format(R"({}{{"Key": "LevelVersion", "Value": {}}})", i ? "," : "", i);
    }
    document += "]}";
    const Game game;
    ApplyChangesFromJson(document);  // loads the assets
    for (auto _ : state) {
        ApplyChangesFromJson(document);
        CompleteChangedAssets();
    }
}
BENCHMARK(ApplyAChangeDocument)->Unit(benchmark::kMillisecond);

static void FilterACatalog(benchmark::State& state) {
    std::vector<CatalogItem> items;
    for (int i = 0; i < 500; ++i) {
        items.push_back({.ItemId = format("Item{}", i), .CustomData = R"({"price": 5,
            "OV_Owned": {"req": "B_Item1==true||DEV==true", "hidden": true},
            "OV_Sale": {"req": ["Time>2020-01-01", "BT_Starter<60"], "ovpri": 2, "price": 3},
            "OV_Seen": {"req": "BVT_%86400>3600", "price": 4}})"});
    }
    const PlayFabInventory inventory;
    CatalogFilterService filter;
    filter.SetOriginalCatalog(items);
    for (auto _ : state) filter.OverrideCatalog({.Inventory = &inventory, .Now = DateTime::Of(2026, 1, 1)});
}
BENCHMARK(FilterACatalog)->Unit(benchmark::kMillisecond);

// All frames of one refresh of the title data, with the operators' orders on the disk.
static void RefreshTheTitleData(benchmark::State& state) {
    const TemporaryFolder data;
    CloudGame game(data);
    giveOrders(data.path(), *readFile(ContentFiles::folder() + "/backend/orders.example.json"));
    game.game.run(1);
    publish(RemoteConfigLoadedEvent{2});
    for (auto _ : state) {
        game.game.frame(30);
        game.game.frame(0);
    }
}
BENCHMARK(RefreshTheTitleData)->Unit(benchmark::kMillisecond)->Iterations(rounds(1000));  // all within one login

// What accounts, catalog, remote configuration and cohorts add to a start: repeats the steps that a start waits for, in
// a game that has started. The time is that of all work, with the level's frames, and 1/60 s for each frame of waiting.
// The catalog's download is left out. With 1, the remote values are old, so they are fetched and written anew.
static void AddedToTheStart(benchmark::State& state) {
    Driver game;
    game.frameSeconds = 1 / 60.0;
    ServerService& server = ServerService::ServerInterpreter();
    int frames = 0;
    for (auto _ : state) {
        if (state.range(0)) game.service<Preferences>().setText(IRemoteConfigClient::LastFetchTimeKey, "0");
        const auto begin = std::chrono::steady_clock::now();
        frames = 0;
        const auto waitFor = [&](auto task) {
            for (; task.running(); ++frames) game.frame();
        };
        waitFor(server.Account(LoginKinds::GooglePlay).SignIn(LoginFlags::SilentLogin));
        const PlayFabDataCache& cache = ServerService::Server().DataCache;
        benchmark::DoNotOptimize(cache.LoadCachedFileDataSingle(cache.CatalogCacheLocation()));
        ServerService::Catalog().OverrideCatalog({.Inventory = &*ServerService::User().Inventory});
        waitFor(game.service<RemoteConfigService>().LoadRemoteConfigData(&game.service<IPlayerDataService>(), 0));
        game.service<CohortingService>().SetCohortSaveData("");
        game.service<CohortingService>().UpdatePlayerCohort();
        const std::chrono::duration<double> work = std::chrono::steady_clock::now() - begin;
        state.SetIterationTime(work.count() + frames * game.frameSeconds);
    }
    state.counters["frames"] = frames;
}
BENCHMARK(AddedToTheStart)->Unit(benchmark::kMillisecond)->UseManualTime()->Arg(0)->Arg(1)->Iterations(rounds(20));
