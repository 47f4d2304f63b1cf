// Benchmarks of abilities in a level of 45 rows with thirty workers.
#include <benchmark/benchmark.h>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityResult.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/api/SodaWaveAbility.h"
#include "abilities/kinds/Blizzard.h"
#include "abilities/kinds/splash/Splash.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "drawn_game.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/workers/WorkerFactory.h"
#include "support/allocations.h"

// Every other row is full of obstacles that take a long time to break.
static Player inFullLevel(const std::vector<OwnedWumble>& wumbles) {
    std::string map = R"("#EEEEE#", "#EEEEE#")";
    for (int row = 42; row > 0; --row) map += row % 2 ? R"(, "ooooooo")" : R"(, ".......")";
    Player player = AbilityQuarry::playerWith(wumbles, map + R"(, "....... 90")");
    player.content["backend/TitleData.json"] = R"({"RemoteUpdateSettings": {"RUSRefreshSeconds": "3600"}})";
    return player;
}

static void putThirtyToWork(Driver& game) {
    for (int i = 0; i < 30; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None, {i % 7, i / 7 * 2}, -1,
                                                              true);
    game.frameSeconds = 1.0 / 60;
    game.wait(20);
    game.backToLevel();
}

// With argument 0, the player has no Wumbles; with 1, all that can be found without an event. The difference is their
// cost per frame.
static void frameWithWumbles(benchmark::State& state) {
    Driver game(inFullLevel(state.range(0) ? std::vector<OwnedWumble>{{"all", 10}} : std::vector<OwnedWumble>()));
    putThirtyToWork(game);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(frameWithWumbles)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(rounds(600));

static void drawnFrameWithAllWumbles(benchmark::State& state) {
    DrawnGame drawn(inFullLevel({{"all", 10}}));
    putThirtyToWork(drawn.game);
    drawn.frames(10);
    for (auto _ : state) drawn.frames();
}
BENCHMARK(drawnFrameWithAllWumbles)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(rounds(120));

static void triggerBlizzard(benchmark::State& state) {
    Driver game(inFullLevel({{"Sorbie"}}));
    putThirtyToWork(game);
    const EventTriggerContext context(
        IncomeGeneratorActivatedEvent{game.service<IncomeGeneratorFactory>().StarterBuilding()});
    std::optional<TriggerResult> triggered;
    for (auto _ : state)
        triggered = game.service<IAbilityService>().TryTriggerAbility(typeid(BlizzardAbility), &context);
    state.counters["targets"] = dynamic_cast<IDamageTargetResult&>(*triggered->Result).TargetCount();
}
BENCHMARK(triggerBlizzard)->Unit(benchmark::kMicrosecond)->Iterations(rounds(200));

// Resolves a splash without its visuals, and searches for the next target.
static void nextTargetOfSplash(benchmark::State& state) {
    Driver game(inFullLevel({{"Dunket"}}));
    putThirtyToWork(game);
    const auto& [instanceId, record] =
        *game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData.begin();
    const Saved<SplashLevelData> dunket = record.as<SplashLevelData>();
    const SaveLock lock = SaveLock::Take();
    for (auto _ : state) {
        dunket->TargetPos = {3, 38};  // far from the base, so that the path to the next target is long
        const EventTriggerContext tap(TriggerSplashEvent{dunket->TargetPos});
        game.service<IAbilityService>().TryTriggerAbility(typeid(SplashAbility), &tap)->Result->Resolve();
    }
    state.counters["row"] = dunket->TargetPos.z;
}
BENCHMARK(nextTargetOfSplash)->Unit(benchmark::kMicrosecond)->Iterations(rounds(200));

static void slowestFrameOfFirstCast(benchmark::State& state) {
    DrawnGame drawn(inFullLevel({{"Tuppet"}}));
    putThirtyToWork(drawn.game);
    drawn.frames(10);
    const auto merge = [&] {
        publish(WorkersMergedEvent{.upgradedWorkerId = drawn.game.service<WorkerFactory>()[10].Id()});
    };
    for (auto _ : state) state.SetIterationTime(drawn.longestFrame(120, merge));
}
BENCHMARK(slowestFrameOfFirstCast)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

static void slowestFrameOfWave(benchmark::State& state) {
    DrawnGame drawn(inFullLevel({{"Fizzwick", 10}}));
    putThirtyToWork(drawn.game);
    drawn.frames(10);
    Task<> wave;
    const auto send = [&] {
        TriggerResult triggered =
            *drawn.game.service<IAbilityService>().TryTriggerAbility(typeid(SodaWaveAbility), nullptr);
        triggered.Result->BlockVisualisations = VisualisationTypes::Activation;
        wave = drawn.game.service<IAbilityVisualiser>().AssumeResponsibilityForResultAsync(triggered);
    };
    for (auto _ : state) state.SetIterationTime(drawn.longestFrame(180, send));
}
BENCHMARK(slowestFrameOfWave)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
