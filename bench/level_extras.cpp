// Benchmarks of blossoms (derizurodorus), bombs (Dare Diris) and the pet.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/RaceSaveData.h"
#include "core/time/TimeMessages.h"
#include "drawn_game.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "level/api/DareDiriMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/pet/PetWumbleActivation.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "once.h"
#include "player/full_level.h"
#include "presentation/camera/CameraController.h"

static void chooseBlossomCell(benchmark::State& state) {
    FullLevel level(22, 90);
    level.account().MainCampaignData->CurrentLevelState->DerizurodoruLevelData->SpawnSettings = SpawnSettings{0, 3};
    bool isFound = false;
    for (auto _ : state) isFound = level.service<DerizurodoruService>().TryGetSpawnOption().has_value();
    state.counters["found"] = isFound;
}
BENCHMARK(chooseBlossomCell)->Unit(benchmark::kMicrosecond)->Iterations(rounds(500));

// A frame, without rendering, in which the player drags a bomb to another cell.
static void dragDareDiri(benchmark::State& state) {
    FullLevel level(22, 90);
    constexpr GridVector start{3, 10};
    DareDirisFactory& bombs = level.service<DareDirisFactory>();
    bombs.CreateDareDiriInstance(0, RewardBoxTypes::None, start, DareDiriVariationTypes::Default);
    level.lookAt(start.ToVec3XZ());
    level.wait(1);
    const auto onScreen = [&](GridVector cell) {
        return level.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ(0.4f));
    };
    const auto& aimed = level.record<DareDiriHoveringOverApplicableTargetEvent>();
    Pointer::current().press(onScreen(start));
    level.frame();
    int step = 0;
    for (auto _ : state) {
        Pointer::current().move(onScreen({step % 5, 9 + step / 5 % 3}));
        ++step;
        level.frame();
    }
    state.counters["aimed"] = double(aimed.size());
}
BENCHMARK(dragDareDiri)->Unit(benchmark::kMicrosecond)->Iterations(rounds(1000));

static Player playerWithPet() {
    return {.level = 12, .save = [](AccountData& account) {
                Record<JubbleBonesSaveData> race;
                race->PetActive = true;
                race->PetExpireDateTime = Player().date + TimeSpan::FromHours(10);
                account.MainCampaignData->JubbleBonesSaveData = race;
            }};
}

// Returns the cells of the remaining obstacles, nearest to the base first.
static std::vector<GridVector> obstacleCells(Driver& game) {
    std::vector<GridVector> cells;
    for (const auto& obstacle : game.service<ObstacleFactory>().RemainingObstaclesByList())
        cells.push_back(obstacle->IdPos());
    std::ranges::sort(cells, {}, [](GridVector cell) { return std::pair(cell.z, cell.x); });
    return cells;
}

static void plantBlossom(Driver& game) {
    const GridVector cell = obstacleCells(game).at(10);
    if (!game.service<DerizurodoruService>().TrySpawnBlossom({cell, TimeSpan::FromHours(4), {}}))
        game.fail("No blossom grows");
    game.wait(4);
}

// Renders the two seconds in which a bomb swells and explodes, in a level with the pet, its rival and a blossom.
static void extrasDrawn(benchmark::State& state) {
    DrawnGame drawn(playerWithPet());
    Driver& game = drawn.game;
    plantBlossom(game);
    const GridVector target = obstacleCells(game).front(), start{target.x, target.z - 1};
    DareDirisFactory& bombs = game.service<DareDirisFactory>();
    bombs.CreateDareDiriInstance(0, RewardBoxTypes::None, start, DareDiriVariationTypes::Default);
    game.lookAt(target.ToVec3XZ());
    drawn.frames(90);
    const auto& camera = *game.service<CameraController>().WorldCamera;
    Pointer::current().press(camera.toScreen(start.ToVec3XZ(0.5f)));
    drawn.frames();
    Pointer::current().move(camera.toScreen(target.ToVec3XZ(0.2f)));
    drawn.frames(30);
    Pointer::current().release();
    for (auto _ : state) drawn.frames();
    if (bombs.TotalActiveBombs() > 0) state.SkipWithError("The bomb did not burst");
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["pet"] = game.service<PetWumbleFactory>().MainPetWumbleInstance()->IsActive();
    state.counters["rival"] = game.service<PetWumbleActivation>().Rival().IsSeen();
}
BENCHMARK(extrasDrawn)->Unit(benchmark::kMillisecond)->Iterations(rounds(120))->MeasureProcessCPUTime()->UseRealTime();

static void nightAwayWithExtras(benchmark::State& state) {
    Driver game(playerWithPet());
    plantBlossom(game);
    for (int i = 0; i < 10; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(5 + i, RewardBoxTypes::None, {i % 7, i / 7}, -1, true);
    game.wait(1);
    const size_t before = obstacleCells(game).size();
    for (auto _ : state) {
        publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
        game.frame();
    }
    state.counters["broken"] = double(before - obstacleCells(game).size());
    state.counters["pet"] = game.service<PetWumbleFactory>().MainPetWumbleInstance()->IsActive();
}
BENCHMARK(nightAwayWithExtras)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(5)->DisplayAggregatesOnly();
