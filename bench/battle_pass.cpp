// Benchmarks of the battle pass: its cost per frame, offline progress, and its screen.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "drawn_game.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/pass_player.h"
#include "level/api/ObstacleMessages.h"
#include "player/full_level.h"
#include "support/allocations.h"

// Measures a frame of a level with thirty obstacle hits. With argument 1, the player has a premium pass; with 0, no
// season is running. The difference shows how much time the pass and its two buttons take.
static void passLevelFrame(benchmark::State& state) {
    Player player = PassPlayer{.isPremium = true};
    if (!state.range(0)) {
        player.save = meetsThePass;
        player.content["settings/events/battlepass/Seasons.json"] = R"({"type": "BattlePassSettings"})";
    }
    Driver game(player);
    game.frameSeconds = 1. / 60;
    game.wait(5);
    const long before = allocations();
    for (auto _ : state) {
        for (int i = 0; i < 30; ++i) publish(ObstacleDamagedEvent{.HealthStart = 9, .HealthEnd = 8, .MaxHealth = 10});
        game.frame();
    }
    state.counters["allocations"] =
        benchmark::Counter(double(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(passLevelFrame)->Unit(benchmark::kMicrosecond)->Arg(0)->Arg(1)->Iterations(rounds(3000));

// Compare this with nightAway, where the pass is locked.
static void passNightAway(benchmark::State& state) {
    FullLevel level(9, 15);
    publish(UnlockSystemEvent{SystemUnlockingTypes::BattlePass});
    level.waitUntil("the pass runs", [&] { return passOf(level).BattlePassState() == BattlePassStates::Active; });
    const size_t before = level.obstacles();
    for (auto _ : state) {
        publish(TriggerTimeSkipEvent{.SecondsToSkip = 8 * 3600});
        level.frame();
    }
    state.counters["broken"] = double(before - level.obstacles());
}
BENCHMARK(passNightAway)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(3)->DisplayAggregatesOnly();

static void passMeteorFrame(benchmark::State& state) {
    DrawnGame drawn(PassPlayer{.points = 3000});
    openPass(drawn.game);
    drawn.frames(5);
    publish(GrantPremiumBattlePassEvent());
    for (auto _ : state) drawn.frames();
}
BENCHMARK(passMeteorFrame)->Unit(benchmark::kMillisecond)->Iterations(rounds(240));

// The longest frame when the battle pass screen is opened again.
static void passReopening(benchmark::State& state) {
    DrawnGame drawn(PassPlayer{.points = 3000});
    const auto open = [&] {
        const double longest = drawn.longestFrame(15, [] { publish(UIShowBattlePassPopupEvent()); });
        drawn.game.backToLevel();
        return longest;
    };
    open();
    for (auto _ : state) state.SetIterationTime(open());
}
BENCHMARK(passReopening)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(rounds(5));
