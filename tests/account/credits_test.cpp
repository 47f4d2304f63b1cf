/*
 * Checks that tapping a name in the credits opens the matching web page.
 */
#include <gtest/gtest.h>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "outside/dialog/LocalWebsite.h"
#include "support/driver.h"

using namespace TollmarkPanelIds;

TEST(Credits, LeadToThePagesOfThoseWhoAreNamed) {
    Driver game;
    // Recording starts before the tap, and the reference shows pages added later.
    const auto& opened = game.record<WebPageOpened>();
    publish(UIShowCreditsEvent());
    game.tap(POPUP_CREDITS, "FreeType");
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0].Address, "https://freetype.org");
}
