#include <gtest/gtest.h>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "level/api/GateMessages.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/CheckPointStatSettings.h"
#include "rewards/cards/ICardInfo.h"

namespace {
struct TwoSecondsForEachGate : LivingObject, ICardInfo {
    std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool) const override {
        return stat == CardStatTypes::GlobalCheckPointSpawnTimeReduction ? std::optional(2.0) : std::nullopt;
    }
    std::optional<double> TryGetCardValue(std::string_view) const override { return {}; }
};
}  // namespace

TEST(CheckPointStats, EachGateAddsOneStepToEachStat) {
    using enum CheckPointStatTypes;
    const struct {
        CheckPointStatTypes stat;
        float bonus;
        double before, afterTwoGates, sum;
    } cases[] = {
        {CheckPointWorkerDps, 1.5f, 100, 225, 3},        {CheckPointAllFactoryIncome, 2, 10, 40, 4},
        {CheckPointBaseObstacleProfit, 3, 10, 90, 6},    {CheckPointBonusBoxGold, 4, 10, 160, 8},
        {CheckPointWorkerCostReduction, 2, 100, 25, 4},  {CheckPointWorkerSpawnTimeReduction, 5, 60, 46, 14},
        {CheckPointWumbleLimit, 1, 10, 12, 2},           {CheckPointWumbleCriticalChance, 0.25f, 0, 0.5, 0.5},
        {CheckPointBaseWumbleSpawnerLevel, 3, 1, 7, 6},  {CheckPointWumbleCriticalChanceMultiplier, 0.5f, 2, 3, 0},
        {CheckPointFactorySpeed, 0.875f, 0, 0.25, 1.75},
    };
    Game game;
    CheckPointStatSettings settings;
    for (const auto& each : cases) settings.AllCheckPointStats.push_back({.StatType = each.stat, .Value = each.bonus});
    Scope level("Level");
    level.service<ActiveCampaign>();
    level.service<ConfigService>();
    level.service<TwoSecondsForEachGate, ICardInfo>();
    level.service<CheckPointStatService>();
    level.build();
    level.get<ConfigService>().AddDynamicScriptables({settings}, ConfigService::DEFAULT_ID);
    const auto& stats = level.get<CheckPointStatService>();

    for (const auto& each : cases)
        EXPECT_EQ(stats.ModifyValue(each.stat, each.before), each.before) << enumName(each.stat);
    for (int i = 0; i < 2; ++i) publish(GateOpenedEvent());
    for (const auto& each : cases) {
        EXPECT_EQ(stats.ModifyValue(each.stat, each.before), each.afterTwoGates) << enumName(each.stat);
        EXPECT_EQ(stats.GetAllCheckPointValues(each.stat), each.sum) << enumName(each.stat);
    }
}
