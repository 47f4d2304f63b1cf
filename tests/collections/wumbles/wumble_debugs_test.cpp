#include <gtest/gtest.h>

#include "abilities/api/IAbilityService.h"
#include "collections/wumbles/PresenceWumbleModel.h"
#include "collections/wumbles/wumble_player.h"
#include "debug/tester.h"
#include "level/layout/LevelKit.h"

static const char* const wumblePage = "Meta Wumble Options";

TEST(WumbleDebugs, GiveLevelAndTakeAway) {
    Tester game(wumbles::player(5, {{wumbles::Tuppet, 7, 2}}));
    game.write(wumblePage, "SelectedLevel", "99");
    EXPECT_EQ(game.read(wumblePage, "SelectedLevel"), "10");
    game.write(wumblePage, "AllMetaWumblesLevel", "3");
    game.press(wumblePage, "UnlockAllMetaWumbles");
    EXPECT_EQ(game.read(wumblePage, "SelectedAmount"), "2");
    EXPECT_EQ(wumbles::of(game, wumbles::Tuppet).WumbleLevel(), 3);
    EXPECT_EQ(wumbles::of(game, wumbles::Brulo).Amount(), 98);

    const auto standing = [&game] {
        return game.service<LevelKit>().object().allBelow<PresenceWumbleModel>(false).size();
    };
    EXPECT_GT(standing(), 0u);
    game.press(wumblePage, "RemoveAllMetaWumbles");
    EXPECT_EQ(standing(), 0u) << "none stays in the level";
    EXPECT_EQ(game.read(wumblePage, "SelectedLevel"), "-1");
    EXPECT_TRUE(game.service<IAbilityService>().GetActiveHolders().empty());
    game.restart();
    EXPECT_EQ(game.service<MetaWumbleService>().GetTotalOwnedWumbles(), 0);
}

TEST(WumbleDebugs, PrintWhatDesignersWrote) {
    Tester game({.level = 4});
    const std::string text = game.printed(wumblePage, "PrintAllMetaWumbleData");
    for (const char* part :
         {"Data For Whisket:", "Shards To Own: 5\nRarity: Rare\n",
          "Upgrade Shard Costs Per Level:\n Level 1: 2\n Level 2: 3\n",
          "Ability Trigger: IncomeGeneratorUpgradedEvent\nAbility Processor: GoadProcessor\nAbility Listeners: "
          "[Null]\n",
          "Seconds Of Income Per Level:\n Level 1: 60\n", "Exclude Manual Income?: ", "Ability Unlock Level: 4\n"})
        EXPECT_NE(text.find(part), std::string::npos) << part;
    EXPECT_EQ(text.find("has no field"), std::string::npos) << text.substr(text.find("has no field") - 30, 80);
}
