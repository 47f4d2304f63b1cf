/*
 * Tests when the game asks the player for a review. Each test starts a Driver with a preset level
 * and stored review count, then looks for the popup, mostly through isAsked, which also moves the
 * game on while it waits.
 */
#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "account/survey/AppReviewService.h"
#include "engine/storage/preferences.h"
#include "events/lte/event_player.h"
#include "level/api/LevelPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "support/driver.h"

namespace app_review {
using namespace TollmarkPanelIds;

Player whoHasReviewed(int times, int level) {
    return {.level = level, .prepare = [=](Scope& program) {
                program.get<Preferences>().setInt(AppReviewService::ReviewedKey, times);
            }};
}

// Returns whether the game asks for a review. Closes other popups that appear first.
bool isAsked(Driver& game) {
    // Up to three rounds of waiting 5, so a false result takes 15 in waits. The first round only
    // waits; the later two go back to the level first.
    for (int i = 0; i < 3 && !game.shows(POPUP_RATE_US); ++i) {
        if (i > 0) game.backToLevel();
        game.wait(5);
    }
    return game.shows(POPUP_RATE_US);
}

TEST(AppReview, IsAskedForInEveryThirdLevelFromTheSixth) {
    const struct {
        int level, reviews;
        // Level 3 is too early, 7 is not a multiple of three, and 9 no longer counts once one
        // review is stored.
        bool isAsked;
    } cases[] = {{3, 0, false}, {6, 0, true}, {7, 0, false}, {9, 0, true}, {9, 1, false}};
    for (const auto& each : cases) {
        Driver game(whoHasReviewed(each.reviews, each.level));
        EXPECT_EQ(isAsked(game), each.isAsked) << each.level;
    }
}

TEST(AppReview, WaitsUntilThePlayerIsIdleAndComesOncePerLevel) {
    Driver game(whoHasReviewed(0, 9));
    {
        // The holder needs a name so that it lasts until the closing brace and keeps the player
        // busy throughout the wait.
        const auto busy = game.service<GameStateService>().GetInteractionStateHolder();
        game.wait(3);
        EXPECT_FALSE(game.shows(POPUP_RATE_US));
    }
    ASSERT_TRUE(isAsked(game));
    game.waitFor(POPUP_RATE_US);
    game.tap(POPUP_RATE_US, "Close");
    game.waitUntilGone(POPUP_RATE_US);
    EXPECT_FALSE(isAsked(game));
    game.restart();
    EXPECT_FALSE(isAsked(game));
}

TEST(AppReview, OneThatIsDueIsStillDueAfterAStart) {
    Player player = whoHasReviewed(0, 9);
    player.hasPlayed = false;
    Driver game(player);
    EXPECT_FALSE(isAsked(game));
    game.kill();
    game.start(TimeSpan::FromHours(6));
    EXPECT_FALSE(isAsked(game));
    // The start alone brings no popup, even six hours later; it comes only after this call.
    Driver::playOn();
    EXPECT_TRUE(isAsked(game));
}

TEST(AppReview, OneThatIsDueWaitsUntilThePlayerIsBackFromAnEvent) {
    Player player = whoHasReviewed(0, 6);
    player.date = eventPlayer().date;
    Driver game(player);
    game.backToLevel();
    {
        // Keeps the review, already due at level 6, from popping up before the event is entered.
        const auto busy = game.service<GameStateService>().GetInteractionStateHolder();
        enterEvent(game);
    }
    EXPECT_FALSE(isAsked(game));
    leaveEvent(game);
    game.waitFor(POPUP_RATE_US);
}

}  // namespace app_review
