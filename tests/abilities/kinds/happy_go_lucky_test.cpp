#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "abilities/ability_quarry.h"
#include "abilities/api/HappyGoLucky.h"
#include "abilities/kinds/happygolucky/HappyGoLuckyAbilityResult.h"
#include "abilities/kinds/happygolucky/HappyGoLuckyDisplay.h"
#include "level/api/PickupMessages.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "presentation/haptics/HapticsService.h"

namespace {
void findHundredGold(AbilityQuarry& game) {
    game.dig(game.Weak);
    game.service<LevelCurrencyFactory>().At(game.Weak)->StateData->Amount = 100;
    game.wait(1);
    game.tap(game.Weak);
}

void expectFindPaid(AbilityQuarry& game, double gold) {
    EXPECT_EQ(std::ranges::count(game.grants, CollectionMethodTypes::FromGround, &GrantCurrencyEvent::CollectionMethod),
              0)
        << "in place of the plain amount";
    EXPECT_EQ(game.goldFromAbilities(), std::vector{gold});
    EXPECT_FALSE(game.service<LevelCurrencyFactory>().At(game.Weak));
    EXPECT_FALSE(isFlyingOut(game, format("<sprite name=\"gold\"> {}", gold)));
}

const KindRow luckyOnceRow({.ability = "HappyGoLucky",
                            .variant = "Once",
                            .wumble = {"Clovie", 6},
                            .cause =
                                [](AbilityQuarry& game) {
                                    game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [0]})");
                                    findHundredGold(game);
                                },
                            .check = [](AbilityQuarry& game) { expectFindPaid(game, 250); }});

const KindRow luckyThriceRow({.ability = "HappyGoLucky",
                              .variant = "Thrice",
                              .wumble = {"Clovie"},
                              .cause =
                                  [](AbilityQuarry& game) {
                                      game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [1]})");
                                      findHundredGold(game);
                                  },
                              .check = [](AbilityQuarry& game) { expectFindPaid(game, 600); }});

// Returns the trigger count for a pickup of 100, or 0 if the ability does not trigger.
int luckyTriggers(AbilityQuarry& game, CurrencyTypes currency, GridVector cell) {
    const HappyGoLuckyTriggerContext pickup({}, cell, currency, 100);
    const auto lucky = game.service<IAbilityService>().TryTriggerAbility(typeid(HappyGoLuckyAbility), &pickup);
    return lucky ? dynamic_cast<HappyGoLuckyAbilityResult&>(*lucky->Result).TriggerCount : 0;
}
}  // namespace

TEST(HappyGoLucky, TakesOnlyItsCurrencyAndKeepsItsLimit) {
    AbilityQuarry game({{"Clovie"}});
    game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [1]})");
    const struct {
        const char* fields;
        int triggers;
        CurrencyTypes currency = CurrencyTypes::Gold;
        GridVector cell = AbilityQuarry::Weak;
    } cases[] = {{"{}", 0, CurrencyTypes::Gem},
                 {R"({"ReTriggerLimitPerLevel": [0]})", 1},
                 {R"({"ReTriggerLimitPerLevel": [2.5]})", 2},
                 {R"({"ReTriggerLimitPerLevel": [3.5]})", 4},
                 {R"({"SupportedObstacleRewardsMask": 2})", 0},
                 {"{}", 4, CurrencyTypes::Gold, {0, 0}}};  // there was never an obstacle on this cell
    for (const auto& each : cases) {
        game.tune("HappyGoLucky", each.fields);
        EXPECT_EQ(luckyTriggers(game, each.currency, each.cell), each.triggers) << each.fields;
    }
}

TEST(HappyGoLucky, EachFurtherTriggerHasTheChanceOfTheFirst) {
    AbilityQuarry game({{"Clovie"}});
    game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [0.5]})");
    std::array<int, 4> times{};
    for (int i = 0; i < 4000; ++i) ++times.at(size_t(luckyTriggers(game, CurrencyTypes::Gold, game.Weak)));
    const std::array expected{2000, 1000, 500, 500};
    for (size_t triggers = 0; triggers < times.size(); ++triggers)
        EXPECT_NEAR(times[triggers], expected[triggers], 100);
}

TEST(HappyGoLucky, CountsUpStageByStageAndThenPays) {
    AbilityQuarry game({{"Clovie"}});
    game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [1]})");
    const auto& stages = game.record<HappyGoLuckyRecastEvent>();
    const auto& collected = game.record<OnLevelCurrencyCollectedEvent>();
    findHundredGold(game);
    EXPECT_TRUE(isFlyingOut(game, "Lucky find!"));

    const struct {
        const char *total, *factor, *effect;
        ImpactFeedbackStyle felt;
    } expected[] = {{"100", "x2", "Lucky", ImpactFeedbackStyle::Light},
                    {"200", "x4", "Luckier", ImpactFeedbackStyle::Medium},
                    {"400", "x6", "Luckiest", ImpactFeedbackStyle::Heavy}};
    const auto showsTotal = [&](std::string total) { return isFlyingOut(game, "<sprite name=\"gold\"> " + total); };
    for (const auto& stage : expected) {
        game.waitUntil(stage.factor, [&, before = stages.size()] { return stages.size() > before; }, 1);
        EXPECT_TRUE(showsTotal(stage.total)) << stage.factor;
        EXPECT_TRUE(isFlyingOut(game, stage.factor));
        EXPECT_EQ(inUse(stage.effect).size(), 1u);
        const VibrationPulse felt = HapticsService::Bridge->Recorded().back();
        HapticsService::PlayHaptic(stage.felt);
        EXPECT_EQ(felt, HapticsService::Bridge->Recorded().back()) << stage.factor;
        ASSERT_EQ(inUse("ClovieBody").size(), 1u);
        game.wait(0.1);
        EXPECT_EQ(inUse("ClovieBody")[0]->get<Animator>()->state().name, NameHash("Cast"));
    }
    game.waitUntil("the whole amount", [&] { return showsTotal("600"); }, 1);
    EXPECT_TRUE(game.goldFromAbilities().empty() && collected.empty());
    game.waitUntil("the end", [&] { return collected.size() == 1; }, 1);
    EXPECT_EQ(game.triggered.at(0).Result->GetAbilityData()["TriggerCount"].asInteger(), 3);
}

TEST(HappyGoLucky, ACastWithoutTheCountIsAMistakeInItsFile) {
    Driver game(
        {.content = {{"Uncounted.json",
                      R"({"type": "HappyGoLuckyAbility", "Id": 7, "SupportedVisualisationMethods": "Animation"})"}}});
    game.expectError("its Animation waits for its ParticleEffects");
    Asset<BaseAbility>("Uncounted").get();
}
