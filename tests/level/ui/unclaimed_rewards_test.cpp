#include <gtest/gtest.h>

#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"

TEST(UnclaimedRewards, AreNamedBeforeThePlayerLeaves) {
    constexpr PanelID popup = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS;
    const struct {
        bool hasRewards, hasRace;
        const char* title;
    } cases[] = {{true, true, "Don’t forget your presents!"},
                 {true, false, "Don’t forget your presents!"},
                 {false, true, "The race isn’t over!"}};
    Driver game;
    for (const auto& each : cases) {
        for (const char* button : {"Close", "Leave"}) {
            int left = 0;
            publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = each.hasRewards,
                                                     .HasCoopRaceActive = each.hasRace,
                                                     .OnConfirm = {Life::always(), [&left] { ++left; }}});
            game.waitFor(popup);
            EXPECT_EQ(game.text(popup, "Title"), each.title);
            EXPECT_EQ(game.sees(popup, "Popup/Rewards"), each.hasRewards);
            EXPECT_EQ(game.sees(popup, "Popup/Race"), each.hasRace);
            EXPECT_EQ(game.sees(popup, "Scene/Trophy"), !each.hasRewards);
            EXPECT_EQ(*InputService::BlockTouchInputs, 1);
            game.tap(popup, button);
            game.waitUntilGone(popup);
            EXPECT_EQ(left, button == std::string("Leave"));
            EXPECT_EQ(*InputService::BlockTouchInputs, 0);
        }
    }
}
