#include <gtest/gtest.h>

#include <cmath>

#include "ads/vizedozid/VizeDozidService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "debug/tester.h"

TEST(IncomeBoostPage, MovesTheEndByTheStartOrTheLength) {
    constexpr const char *page = "Income Boost Options", *left = "WatchAd_FactoryIncomeBoost";
    const struct {
        const char *option, *typed, *minutesLeft;
        int minutesLong;  // the saved duration, or -1 if no boost is saved
    } steps[] = {{"MinsToAdjustBoostBy", "-30", "0", -1},
                 {left, "0", "0", -1},
                 {left, "25", "25", 25},
                 {left, "10", "10", 25},
                 {left, "40", "40", 55},
                 {"MinsToAdjustBoostBy", "60", "100", 115},
                 {"MinsToAdjustBoostBy", "-30", "70", 115}};
    Tester game({.level = 4});
    const auto& records = game.account().MainCampaignData->IncomeBoosts;
    for (const auto& step : steps) {
        SCOPED_TRACE(format("{} {}", step.option, step.typed));
        game.write(page, step.option, step.typed);
        if (step.option != std::string_view(left)) game.press(page, "AdjustMainGameTimer");
        EXPECT_EQ(game.read(page, left), step.minutesLeft);
        EXPECT_EQ(records.empty() ? -1 : std::lround(TicksToSeconds(records[0]->Time.Duration) / 60), step.minutesLong);
    }
    game.press(page, "FinishAllBoostTimers");
    game.wait(1);
    EXPECT_TRUE(records.empty());
}

TEST(VizeDozidPage, GrantsWholeMinutesAndThenMovesSeconds) {
    constexpr const char* page = "Vize Dozid Options";
    Tester game({.level = 10});
    const auto& king = game.service<VizeDozidService>();
    game.write(page, "AmountOfTimeToChange", "150s");
    for (const auto [button, seconds] : {std::pair("AddTime", 120), {"AddTime", 270}, {"RemoveTime", 120}}) {
        game.press(page, button);
        EXPECT_NEAR(king.GetRemainingTime(), seconds, 1) << button;
    }
    game.press(page, "EndVizeDozid");
    game.frame();
    EXPECT_EQ(game.read(page, "RemainingTime"), "Not Active");
}

TEST(TreatBoxPage, LeafsThroughWhatTheSearchFinds) {
    constexpr const char* page = "Treat Box Options";
    Tester game;
    game.press(page, "PreviousTreatBox");
    EXPECT_TRUE(game.read(page, "SelectedTreatBox").starts_with("3 / 3  "));
    game.write(page, "SearchItem", "INCOME");
    EXPECT_EQ(game.read(page, "SelectedTreatBox"), "1 / 1  TreatBoxAllFactoryIncome");
    const std::string plain = game.read(page, "SelectedValue");
    game.press(page, "GrantFreeTreatBox");
    EXPECT_NE(game.read(page, "SelectedValue"), plain);
    game.write(page, "SearchItem", "nothing");
    EXPECT_EQ(game.read(page, "SelectedTreatBox"), "Found no Items Matching");
    EXPECT_EQ(game.read(page, "SelectedValue"), "None");
}
