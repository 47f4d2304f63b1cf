// All Wumbles together, in the real campaign.
#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/ability_quarry.h"
#include "player/greedy_player.h"
#include "player/monkey.h"

namespace {
Player withAllWumbles(int level) {
    return {.level = level, .save = AbilityQuarry::playerWith(AbilityQuarry::allWumbles(6)).save};
}
}  // namespace

TEST(AbilityFlow, TheGreedyPlayerIsHelpedAndNeverHeldUp) {
    Driver game(withAllWumbles(4));
    const auto& triggered = game.record<AbilityTriggeredEvent>();
    const auto& resolved = game.record<AbilityResolvedEvent>();
    GreedyPlayer player(game);
    const auto hasSeen = [&](const char* ability) {
        return std::ranges::count(resolved, AbilityQuarry::idOf(ability), &AbilityResolvedEvent::AbilityId) > 0;
    };
    game.waitUntil("the level has begun with a wave and a fire", [&] { return hasSeen("DragonsBreath"); });
    while (!hasSeen("Matchmaker") || !hasSeen("Friendship") || !hasSeen("Blizzard") || !hasSeen("NervousPace")) {
        ASSERT_LT(game.time(), 900);
        player.act();
    }
    game.restart();
    EXPECT_EQ(resolved.size(), triggered.size());
}

TEST(AbilityFlow, TheMonkeyBreaksNothing) {
    Driver game(withAllWumbles(22));
    Monkey(game, 19).play(200);
}
