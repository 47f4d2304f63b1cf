#include "presentation/input/SalesTurn.h"

#include <gtest/gtest.h>

#include <utility>

#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/TimeService.h"
#include "events/lte/event_player.h"

TEST(SalesTurn, NobodyGetsItInAnEventsLastMinute) {
    for (const auto& [secondsLeft, comes] : {std::pair(50, false), {70, true}}) {
        Driver game(eventPlayer());
        enterEvent(game);
        game.backToLevel();
        auto& time = game.service<TimeService>();
        time.SkipClockOnly(600);  // since the last news
        game.playOn();
        game.wait(5);
        game.account().ActiveLTEData->EndDate = time.Now() + TimeSpan::FromSeconds(secondsLeft);
        EXPECT_EQ(game.service<SalesTurn>().Take(), comes) << secondsLeft;
    }
}
