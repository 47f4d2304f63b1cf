// What blossoms and dare diris cost in a full level.
#include <benchmark/benchmark.h>

#include "core/save/data/AccountData.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "level/api/DareDiriMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "player/full_level.h"
#include "presentation/camera/CameraController.h"

static void chooseBlossomCell(benchmark::State& state) {
    FullLevel level(22, 90);
    level.account().MainCampaignData->CurrentLevelState->DerizurodoruLevelData->SpawnSettings = SpawnSettings{0, 3};
    bool isFound = false;
    for (auto _ : state) isFound = level.service<DerizurodoruService>().TryGetSpawnOption().has_value();
    state.counters["found"] = isFound;
}
BENCHMARK(chooseBlossomCell)->Unit(benchmark::kMicrosecond)->Iterations(500);

// A whole frame, in which the finger is over another cell each time.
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
BENCHMARK(dragDareDiri)->Unit(benchmark::kMicrosecond)->Iterations(1000);
