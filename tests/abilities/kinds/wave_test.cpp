#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/ability_quarry.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/kinds/wave/SodaWave.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"

namespace {
const KindRow sodaWaveRow({.ability = "SodaWave",
                           .wumble = {"Fizzwick", 2},
                           .cause = [](AbilityQuarry& game) { game.openCheckpoint(); },
                           .check =
                               [](AbilityQuarry& game) {
                                   for (int x = 1; x <= 5; ++x)
                                       EXPECT_NEAR(game.damageAt({x, 10}), 55 * game.dpsAtLevel(0), 1e-3) << x;
                                   EXPECT_EQ(game.damageAt(game.FinalGate), 0);
                               }});

// The columns of this map test different things that stop the wave.
const char* const WaveMap = R"("#EEEEE#", "#EEEEE#", "ooooo..", ".....oo", "oooo.BB", "oo#ooBB", "oo.oo..", ".......",
    "....... 24")";

TriggerResult triggerWave(AbilityQuarry& game) {
    return game.service<IAbilityService>().TryTriggerAbility(typeid(SodaWaveAbility), nullptr).value();
}
void mendAll(AbilityQuarry& game, double health) {
    for (ObstacleInstance* obstacle : game.service<ObstacleFactory>().RemainingObstaclesByList())
        obstacle->SetHealthLeft(health);
}
}  // namespace

TEST(SodaWave, EachColumnPoursItsDamageUntilSomethingStopsIt) {
    AbilityQuarry game({{"Fizzwick"}}, WaveMap);
    const double budget = 45 * game.dpsAtLevel(0), little = budget / 10;
    mendAll(game, little);
    game.obstacle({1, 3}).SetHealthLeft(budget);
    game.obstacle({3, 3}).CanBeTargeted = false;
    game.dig({4, 2});

    const struct {
        GridVector cell;
        double damage;
        const char* why;
    } blows[] = {{{0, 2}, little, "over empty cells to the first"},
                 {{1, 2}, little, ""},
                 {{3, 2}, little, "and none behind what cannot be hit"},
                 {{0, 3}, little, ""},
                 {{1, 3}, budget - little, "what is left, and none behind it"},
                 {{4, 3}, little, "over a broken one, but not over the gap behind; column 2 ends at its barrier"},
                 {{5, 3}, little, "the building once, and it shelters both of its columns"},
                 {{0, 4}, little, "the gap behind it is the end"}};
    const TriggerResult wave = triggerWave(game);
    const auto& allocation = dynamic_cast<SodaWaveAbilityResult&>(*wave.Result).DamageAllocation;
    ASSERT_EQ(allocation.size(), std::size(blows)) << wave.Result->GetAbilityData().write();
    for (size_t i = 0; i < allocation.size(); ++i) {
        EXPECT_EQ(allocation[i].IdPos, blows[i].cell) << i << ": " << blows[i].why;
        EXPECT_NEAR(allocation[i].Damage, blows[i].damage, 1e-6) << i << ": " << blows[i].why;
    }
}

// The level has already started with a wave, so this one reuses the pooled instance.
TEST(SodaWave, StrikesRowByRowWhileThePlayerWatches) {
    AbilityQuarry game({{"Fizzwick"}}, WaveMap);
    ASSERT_EQ(game.timesResolved("SodaWave"), 1);
    mendAll(game, game.dpsAtLevel(0));
    game.obstacle({0, 4}).SetHealthLeft(100 * game.dpsAtLevel(0));
    const auto& frames = game.record<SodaWaveDamageWaveEvent>();
    const Task<> shown = game.service<IAbilityVisualiser>().AssumeResponsibilityForResultAsync(triggerWave(game));
    game.dig({1, 4});  // before the wave arrives
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
    const VibrationPulse heavy = HapticsService::Bridge->Recorded().back();
    const auto heavyBefore = std::ranges::count(HapticsService::Bridge->Recorded(), heavy);

    game.waitUntil("the first row is hit", [&] { return !frames.empty(); });
    EXPECT_EQ(game.damageAt({0, 3}), game.obstacle({0, 3}).MaxHealth - game.dpsAtLevel(0));
    EXPECT_EQ(std::ranges::count(HapticsService::Bridge->Recorded(), heavy), heavyBefore + 1);
    EXPECT_GT(*InputService::BlockTouchInputs, 0);
    EXPECT_GT(*InputService::BlockButtonInputs, 0);
    game.waitUntil("the clip ends the wave", [&] { return !shown.running(); }, 3);
    std::vector<std::pair<int, int>> counts;
    for (const SodaWaveDamageWaveEvent& each : frames)
        counts.emplace_back(each.DamagedObstacles, each.DestroyedObstacles);
    EXPECT_EQ(counts, (std::vector<std::pair<int, int>>{{0, 4}, {0, 5}, {1, 1}}));
    EXPECT_NEAR(game.obstacle({0, 4}).HealthLeft(), 57 * game.dpsAtLevel(0), 1e-6) << "not again at the resolve";
}
