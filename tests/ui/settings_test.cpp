#include "ui/settings/UISettings.h"

#include <gtest/gtest.h>

#include "ui/settings/UICurrencySettings.h"

TEST(UISettings, IconsGrowWithTheAmount) {
    Game game;
    UISettings settings;
    EXPECT_EQ(settings.GetGemIcon(5), "");
    settings.AllGemIcons = {{100, "some"}, {500, "many"}};
    for (const auto& [amount, icon] : {std::pair(0.0, "some"), {100, "some"}, {100.5, "many"}, {9000, "many"}})
        EXPECT_EQ(settings.GetGemIcon(amount), icon) << amount;
    settings.AllLeaderboardIcons = {{"first"}, {"second"}, {"others"}};
    for (const auto& [place, icon] : {std::pair(0, "first"), {2, "others"}, {7, "others"}})
        EXPECT_EQ(settings.GetLeaderboardIcon(place), icon) << place;
}
