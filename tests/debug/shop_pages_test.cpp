// Tests for the debug pages of the shop and the reward wheel.
#include <gtest/gtest.h>

#include "core/save/data/AccountData.h"
#include "debug/tester.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"

// Covers the chest queue, whose index is held between 0 and 19, and the buttons that shorten the
// waiting times. The 9 is typed last because that value stays in force for the rest of the test.
TEST(ShopPage, MovesTheFreeChestsAndSkipsTheTimers) {
    const std::string page = "Store Options";
    Tester game({.level = 5});
    for (const auto& [typed, stored] : {std::pair("99", "19"), {"-3", "0"}, {"9", "9"}}) {
        game.write(page, "FreeChestIndex", typed);
        EXPECT_EQ(game.read(page, "FreeChestIndex"), stored);
    }
    EXPECT_NE(game.printed(page, "PrintFreeChestQueueToConsole").find("#10: Silver Chest\n"), std::string::npos);

    game.wait(1);
    game.press(page, "FreeChestSkipTo20SecondsLeft");
    // The countdown keeps running between the press and the reading, so a small difference from 20
    // is allowed.
    EXPECT_NEAR(game.service<FreeChestFactory>().GetNextFreeChestInSeconds(), 20, 0.1);
    auto& store = game.service<StoreService>();
    // Takes gems out of the store first, so that the skipped timers have something to refill.
    for (int i = 0; i < 2; ++i) store.ClaimFreeGems({}, false);
    for (const char* button : {"FreeChestSkipTimer", "FreeGemsSkipTimer", "AdFreeGemsSkipTimer"})
        game.press(page, button);
    game.wait(1);
    EXPECT_EQ(game.service<FreeChestFactory>().GetFreeChestAmount(), 2);
    EXPECT_EQ(store.GetStoredFreeGemsAmount() + store.GetStoredAdFreeGemsAmount(), 2);
}

// Forces the wheel to stop on the selected slot and moves the selection on before each spin, so
// spin 0 must win slot 0, spin 1 slot 1 and so on.
TEST(WheelPage, ForcesTheSelectedSlotSpinAfterSpinAndPrintsThemAll) {
    const std::string page = "Reward Wheel Options";
    // Swaps the seventh reward before the game starts, so the printout is sure to contain a time
    // skip. Three skips of 10 minutes give the 30 minutes and 0.5 hours expected below. The four
    // spins only reach slots 0 to 3, so this reward is printed but never won.
    Tester game({.level = 7, .prepare = [](Scope&) {
                     Asset<RewardWheelSettings>("settings/rewards/Wheel")->AllRewards[6].Reward =
                         Asset<Reward>("GameData/rewards/wheel/WheelSkip3");
                 }});
    // Goes back from the first slot to the eighth and last. The first NextItem in the loop then
    // wraps round to slot 0, which keeps the selection in step with the spin counter.
    game.press(page, "PreviousItem");
    EXPECT_TRUE(game.read(page, "SelectedItem").starts_with("8 / 8__"));
    game.write(page, "ForceDebugReward", "True");
    game.write(page, "EnableEndlessSpins", "True");
    for (int spin = 0; spin < 4; ++spin) {
        game.press(page, "NextItem");
        game.wait(1);
        const auto prize = game.service<RewardWheelService>().TryClaimRewardWheel();
        ASSERT_TRUE(prize) << spin;
        EXPECT_EQ(prize->SlotIndex, spin);
        // Reports the spin as finished, which the wheel's own screen would otherwise do; this test
        // claims straight from the service and never opens that screen.
        publish(RewardWheelEndedEvent());
    }
    const std::string text = game.printed(page, "PrintAllRewardWheelData");
    for (const char* part : {"Reward Number: 8\n", "Minutes of automated income", "- Worker Wumble at",
                             "Time Skip: TimeSkip10m\n\t- x30 Minute(s)\n\t- 0.5 Hour(s)"})
        EXPECT_NE(text.find(part), std::string::npos) << part;
    game.close();  // ends here on purpose, while the HUD still leaves out the gold that was won
}
