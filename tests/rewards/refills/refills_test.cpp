/*
 * Tests how stored gifts refill with time and are used up again. The table test drives
 * RefillingAllowance alone with a fixed clock; the others run a whole game and claim through
 * FreeChestFactory and StoreService. A restart with a time span lets hours pass while the game is
 * closed, so the counts after it show what the services caught up.
 */
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/unlocks/unlock_level.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/RefillingAllowance.h"
#include "rewards/refills/StoreService.h"
#include "rewards/rewards_game.h"
#include "support/driver.h"

namespace {
// Empties the list of systems that the settings force to stay locked, so that it cannot keep the
// shop and its gifts shut.
Player shopper(int level = 3) {
    return {.level = level, .prepare = [](Scope&) {
                Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemsForcedLocked.clear();
            }};
}
// Runs the game for a second first, so that a refill that is due gets counted. The pair holds free
// chests, then chests for videos.
std::pair<int, int> freeAndAdChests(Driver& game) {
    game.wait(1);
    return {game.service<FreeChestFactory>().GetFreeChestAmount(), game.service<FreeChestFactory>().GetAdChestAmount()};
}
}  // namespace

TEST(RefillingAllowances, GainOneUnitATickUntilTheyAreFull) {
    constexpr int64_t now = 1000 * TicksPerSecond;
    const struct {
        const char* name;
        int stored;
        int64_t start;  // seconds
        float period;
        int storedAfter;
        int64_t startAfter;
    } cases[] = {{"not started", 0, 0, 10, 0, 1000},     {"not yet due", 0, 991, 10, 0, 991},
                 {"just due", 0, 990, 10, 1, 1000},      {"long overdue", 0, 900, 10, 1, 910},
                 {"full", 2, 900, 10, 2, 900},           {"given ahead", 0, 1009, 10, 0, 1009},
                 {"without a period", 0, 900, 0, 0, 900}};
    for (const auto& each : cases) {
        int stored = each.stored;
        int64_t start = each.start * TicksPerSecond;
        // The allowance changes the two variables it is given, with 2 as the most it stores. One
        // tick adds at most one unit and moves the start by one period: 900 becomes 910, and the
        // 90 seconds still owed are left to later ticks.
        RefillingAllowance(stored, start, 2, each.period).Tick(now);
        EXPECT_EQ(stored, each.storedAfter) << each.name;
        EXPECT_EQ(start, each.startAfter * TicksPerSecond) << each.name;
    }
}

TEST(FreeChests, RefillWhileThePlayerIsAwayAndEarnChestsForVideos) {
    Driver game(shopper());
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto claim = [&] {
        game.service<FreeChestFactory>().ClaimFreeChestReward();
        game.backToLevel();
        return freeAndAdChests(game);
    };
    const auto hoursLeft = [&] { return game.service<FreeChestFactory>().GetNextFreeChestInSeconds() / 3600; };
    EXPECT_EQ(freeAndAdChests(game), std::pair(1, 0));
    EXPECT_EQ(claim(), std::pair(0, 1));
    game.restart(TimeSpan::FromHours(13));
    // Thirteen hours hold three periods of four hours, but the count stops at 2.
    EXPECT_EQ(freeAndAdChests(game), std::pair(2, 1));
    EXPECT_EQ(claim(), std::pair(1, 2));
    EXPECT_NEAR(hoursLeft(), 4, 0.05) << "the timer stood still while they were full";
    game.restart(TimeSpan::FromHours(1));
    // A free chest normally earns one for a video, but that count is already at 2 and stays there.
    EXPECT_EQ(claim(), std::pair(0, 2));
    EXPECT_NEAR(hoursLeft(), 3, 0.05);
    EXPECT_EQ(game.service<FreeChestFactory>().TryGetNextRareChestIndex()->distance, 6);
    EXPECT_EQ(claim(), std::pair(0, 1));
    EXPECT_EQ(claim(), std::pair(0, 0));
    // Nothing is left for the sixth claim, so just five chests appear below.
    EXPECT_EQ(claim(), std::pair(0, 0));

    std::string opened;
    for (const auto& screen : screens)
        opened += enumName(screen.AllResults.at(0)->GetRewardType<RewardChest>()->ChestType) + " ";
    EXPECT_EQ(opened, "Wooden Iron Wooden Iron Bronze ");
}

TEST(FreeChests, WrapAroundAndPayOnceAfterAKill) {
    Player player = shopper();
    // Index 39 is the last place in the chest order; the claim leads back to its start.
    player.save = [](AccountData& account) { account.MainCampaignData->FreeChestData->CurrentChestIndex = 39; };
    Driver game(player);
    game.wait(1);
    EXPECT_EQ(game.service<FreeChestFactory>().GetNextChest(), ChestTypes::Golden);
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.service<FreeChestFactory>().ClaimFreeChestReward();
    // A single frame passes before the kill, so the claim has to be saved without the reward
    // screen being closed.
    game.frame();
    game.kill();
    game.start();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 10);
    EXPECT_EQ(freeAndAdChests(game), std::pair(0, 1));
    EXPECT_EQ(game.service<FreeChestFactory>().GetNextChest(), ChestTypes::Wooden);
}

TEST(FreeGems, AreClaimedFreeFirstAndRefillOnceThereIsAShop) {
    const int opensAt = levelWith(SystemUnlockingTypes::Store);
    for (const int level : {opensAt - 1, opensAt}) {
        Driver game(shopper(level));
        const double gems = game.wallet(CurrencyTypes::Gem);
        // The first claim uses the free gift, the second the one for a video, and the third finds
        // nothing. Two gifts of 10 gems make the 20 below.
        for (const int freeAndAd : {1, 0, 0}) {
            auto& store = game.service<StoreService>();
            store.ClaimFreeGems({}, false);
            EXPECT_EQ(store.GetStoredFreeGemsAmount(), 0);
            EXPECT_EQ(store.GetStoredAdFreeGemsAmount(), freeAndAd);
        }
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 20);
        game.wait(2);
        EXPECT_EQ(game.service<StoreService>().GetNextAvailableFreeGemsTimer(), "5h 59m");
        game.restart(TimeSpan::FromHours(13));
        const int expected = level == opensAt;
        game.wait(1);
        EXPECT_EQ(game.service<StoreService>().GetStoredFreeGemsAmount(), expected);
        EXPECT_EQ(game.service<StoreService>().GetStoredAdFreeGemsAmount(), expected);
    }
}
