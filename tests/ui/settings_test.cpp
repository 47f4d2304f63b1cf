#include "ui/settings/UISettings.h"

#include <gtest/gtest.h>

#include "app/start/started_game.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/ConfigService.h"
#include "support/log_recorder.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"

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

TEST(UISettings, OnlyRaritiesThatTheCampaignHasAreLoadedAhead) {
    const TemporaryFolder data;
    StartedGame game(data);
    game.addContent("Rare.json", R"({"type": "MetaWumbleData", "RarityType": 1})");
    UIMetaWumbleSettings looks;
    looks.RarityVarients = {{.Rarity = MetaWumbleRarityTypes(0), .TitleBGSpriteId = "unused"},
                            {.Rarity = MetaWumbleRarityTypes(1), .TitleBGSpriteId = "used"}};
    game.start();
    game.root.get<ConfigService>().NeedDynamicConfig<MetaWumbleSettings>().AllMetaWumbles = {
        Asset<MetaWumbleData>("Rare")};
    const LogRecorder log;
    looks.PreLoad();
    EXPECT_TRUE(log.has("There is no picture 'used'"));
    EXPECT_FALSE(log.has("There is no picture 'unused'"));
}
