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

// Writes a large save to the local backend's database and flushes it to disk. This is slow, so the game does it on a
// separate thread.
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

// Benchmarks one refresh of the title data, with operator overrides on disk.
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
// Few enough iterations that the login does not expire.
BENCHMARK(RefreshTheTitleData)->Unit(benchmark::kMillisecond)->Iterations(rounds(1000));

// Measures how much accounts, catalogue, remote config and cohorts add to the startup time, by repeating their startup
// steps in a running game. The result is the real time of all work, plus 1/60 s for each frame of waiting. It excludes
// the download of the catalogue. With argument 1, the remote config is stale, so it is fetched and saved again.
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
