#include "player/greedy_player.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "events/battlepass/pass_player.h"
#include "events/race_player.h"
#include "level/workers/WorkerFactory.h"

TEST(GreedyPlayer, ClaimsEveryTierThatThePassOwes) {
    Driver game(PassPlayer{.points = 2000});
    ASSERT_GT(passOf(game).GetUnlockedTiers().UnlockedTierCount, 8);
    GreedyPlayer player(game);
    while (passOf(game).RewardStatus().HasUnclaimedRewards(false) && game.time() < 900) player.act();
    EXPECT_FALSE(passOf(game).RewardStatus().HasUnclaimedRewards(false));
}

TEST(GreedyPlayer, TakesTheRacesPrizeAfterItsEndOrAtTheLastGate) {
    for (const bool isOver : {true, false}) {
        Driver game({.level = 9});
        savedCoopRace(game).PlayerRacePoints = 200;
        if (isOver) game.restart(coopRaceOf(game).EndEventDate() - game.now() + TimeSpan::FromMinutes(1));
        const auto& claims = game.record<ClaimAnalyticEvent>();
        const auto isPaid = [&] {
            return std::ranges::any_of(claims, [](const auto& each) { return each.ClaimSource.starts_with("Coop_"); });
        };
        game.service<WorkerFactory>().ForceWorkerMaxDamage = !isOver;
        // Without this gold, the race would end before the player can afford the gates.
        if (!isOver) game.grant(CurrencyTypes::Gold, 1e60);
        GreedyPlayer player(game);
        while (!isPaid() && game.time() < 1800) player.act();
        EXPECT_TRUE(isPaid());
        EXPECT_EQ(game.level(), isOver ? 9 : 10);
    }
}
