/*
 * Publishes requests for the popup to a running game and checks what it shows, what its buttons do
 * and how the first reward calls for attention. The first test tries several sets of flags with
 * both ways out, the second lets the player stay and counts the hits on one obstacle.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/WorkerMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"

TEST(UnclaimedRewards, AreNamedBeforeThePlayerLeaves) {
    constexpr PanelID popup = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS;
    const struct {
        bool hasRewards, mustBeDugOut, hasRace;
        const char* title;
    } cases[] = {{true, false, true, "Your presents!"},
                 {true, true, false, "Your presents!"},
                 {false, false, true, "The race isn’t over!"}};
    Driver game;
    for (const auto& each : cases) {
        // All rounds share one game, so each must end with the popup gone and the touch block back
        // at 0, or the next would start from a wrong state.
        for (const char* button : {"Close", "Leave"}) {
            int left = 0;
            publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = each.hasRewards,
                                                     .HasCoopRaceActive = each.hasRace,
                                                     .OnConfirm = {Life::always(), [&left] { ++left; }},
                                                     .MustBeDugOut = each.mustBeDugOut});
            game.waitFor(popup);
            EXPECT_EQ(game.text(popup, "Title"), each.title);
            // Rewards that must be dug out are shown as Hidden instead, so the second case has
            // hasRewards set and still expects no Popup/Rewards.
            EXPECT_EQ(game.sees(popup, "Popup/Rewards"), each.hasRewards && !each.mustBeDugOut);
            EXPECT_EQ(game.sees(popup, "Popup/Hidden"), each.mustBeDugOut);
            EXPECT_EQ(game.sees(popup, "Popup/Race"), each.hasRace);
            EXPECT_EQ(game.sees(popup, "Scene/Trophy"), !each.hasRewards);
            EXPECT_EQ(*InputService::BlockTouchInputs, 1);
            game.tap(popup, button);
            game.waitUntilGone(popup);
            // The std::string makes this a comparison of text, not of pointers. Leave must confirm
            // once, Close not at all.
            EXPECT_EQ(left, button == std::string("Leave"));
            EXPECT_EQ(*InputService::BlockTouchInputs, 0);
        }
    }
}

TEST(UnclaimedRewards, TrembleWhereTheyMustBeDugOut) {
    Driver game({.level = 2});
    const GridVector cell = game.service<ObstacleFactory>().RemainingObstaclesByList().front()->IdPos();
    // Recording starts before the message, so that no hit is missed.
    const auto& hits = game.record<ObstacleOnHitEvent>();
    publish(
        UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true, .FirstUnclaimed = cell, .MustBeDugOut = true});
    game.tap(TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, "Stay");
    game.wait(3);
    EXPECT_GT(std::ranges::count(hits, cell, &ObstacleOnHitEvent::ObstaclePosId), 2);
}
