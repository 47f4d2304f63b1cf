#include <gtest/gtest.h>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "outside/sheet/LocalPages.h"
#include "support/driver.h"

using namespace TollmarkPanelIds;

TEST(Credits, LeadToThePagesOfThoseWhoAreNamed) {
    Driver game;
    const auto& opened = game.record<PageOpened>();
    publish(UIShowCreditsEvent());
    game.tap(POPUP_CREDITS, "FreeType");
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0].Address, "https://freetype.org");
}
