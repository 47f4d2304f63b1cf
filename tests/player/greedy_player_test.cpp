#include "player/greedy_player.h"

#include <gtest/gtest.h>

#include "events/battlepass/pass_player.h"

TEST(GreedyPlayer, ClaimsEveryTierThatThePassOwes) {
    Driver game(PassPlayer{.points = 2000});
    ASSERT_GT(passOf(game).GetUnlockedTiers().UnlockedTierCount, 8);
    GreedyPlayer player(game);
    while (passOf(game).HasUnclaimedRewards(false) && game.time() < 900) player.act();
    EXPECT_FALSE(passOf(game).HasUnclaimedRewards(false));
}
