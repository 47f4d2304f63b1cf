#include <gtest/gtest.h>

#include <utility>

#include "level/api/ActivationMessages.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"
#include "ui/api/PanelMessages.h"
#include "ui/api/PopupMessages.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelService.h"

using TollmarkPanelIds::POPUP_ERROR, TollmarkPanelIds::POPUP_EXIT;

TEST(PopupHolds, AreTakenOnceAndGivenBack) {
    Driver game({.content = {{"panels/Popups/Exit.json", R"({"use": "PopupScreen", "components": {"UIPanel_Popup":
        {"gameState": "CoopRace", "blocksTouches": true, "publishesClosed": true}}})"}}});
    auto& panels = game.service<UIPanelService>();
    const auto state = [&] { return game.service<GameStateService>().CurrentGameState(); };
    const auto& closed = game.record<UIPopupPanelClosedEvent>();
    game.backToLevel();
    for (int i = 0; i < 2; ++i) panels.LoadPanel(POPUP_EXIT)->ShowPopup({.ClearQueue = true});
    EXPECT_EQ(state(), GameStateTypes::CoopRace);

    panels.Hide(POPUP_EXIT);
    EXPECT_EQ(state(), GameStateTypes::MainGameplay);
    EXPECT_FALSE(InputService::CanTap()) << "it is still in sight";
    panels.Show(POPUP_EXIT);
    game.waitFor(POPUP_EXIT);
    game.back();
    game.waitUntilGone(POPUP_EXIT);
    EXPECT_EQ(game.whatIsHeld(), "");
    EXPECT_EQ(closed.size(), 2u);
}

TEST(PopupHolds, StayWithAPopupThatIsAskedForAsItCloses) {
    bool once = true;
    Driver game({.content = {{"panels/Popups/Exit.json", R"({"use": "PopupScreen", "components": {"UIPanel_Popup":
        {"gameState": "CoopRace", "publishesClosed": true}}})"}}});
    auto& panels = game.service<UIPanelService>();
    game.backToLevel();
    panels.Show(POPUP_EXIT);
    channel<UIPopupPanelClosedEvent>->add({Life::always(), [&](const UIPopupPanelClosedEvent&) {
                                               if (std::exchange(once, false)) panels.Show(POPUP_EXIT);
                                           }});
    panels.Hide(POPUP_EXIT);
    game.waitFor(POPUP_EXIT);
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::CoopRace);
}

TEST(PanelOpeners, EachFindsItsPanel) {
    Driver game;
    for (const PanelOpener* opener : PanelOpener::All())
        EXPECT_TRUE(opener->Load(game.service<UIPanelService>())) << opener->ClassName;
}

TEST(PanelOpeners, APanelOfAnotherClassIsAnError) {
    Driver game({.content = {{"panels/Popups/Error.json", R"({"components": {"UIPanel": {}}})"}}});
    game.expectError("Panel Popups/Error is not of type ErrorPopup");
    publish(UIShowErrorPopupEvent());
    EXPECT_FALSE(game.shows(POPUP_ERROR));
}

TEST(PanelOpeners, AMessageDoesNotTouchWhatIsOnTheScreen) {
    constexpr PanelID popup = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS;
    Driver game;
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
    game.waitFor(popup);
    publish(UIShowUnclaimedRewardsPopupEvent{.HasCoopRaceActive = true});
    EXPECT_TRUE(game.sees(popup, "Popup/Rewards"));
    EXPECT_FALSE(game.sees(popup, "Popup/Race"));
    game.tap(popup, "Close");
    game.waitFor(popup);
    EXPECT_FALSE(game.sees(popup, "Popup/Rewards"));
    EXPECT_TRUE(game.sees(popup, "Popup/Race"));

    int notAsked = 0;
    publish(UIShowDerizurodoruExpiredPopupEvent{.OnNotAsked = {Life::always(), [&notAsked] { ++notAsked; }}});
    EXPECT_EQ(notAsked, 0);
    publish(UIShowInfoPopupEvent{.JubbleBoneRaceInfoGroup = true});
    EXPECT_EQ(notAsked, 1) << "another popup has taken its place";
    game.backToLevel();
}
