// Tests the test driver itself, because other tests rely on it to notice errors.
#include "support/driver.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "core/util/OpenURL.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "hud/api/HudPanelIds.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "presentation/input/InputService.h"
#include "support/gallery.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/UIPanelSettings.h"

namespace {
namespace Panels = TollmarkPanelIds;

template <class F>
std::string complaintOf(F step) {
    try {
        step();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}
}  // namespace

TEST(TheDriver, TapsOnlyWhatAFingerCanPress) {
    Driver game;
    game.back();
    game.waitFor(Panels::POPUP_EXIT);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "covered by", complaintOf([&] { game.tap(Panels::HUD, "Settings"); }));
    game.find(Panels::POPUP_EXIT, "Quit").get<Button>()->setInteractable(false);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "disabled", complaintOf([&] { game.tap(Panels::POPUP_EXIT, "Quit"); }));
    game.tap(Panels::POPUP_EXIT, "Stay");
    EXPECT_FALSE(game.shows(Panels::POPUP_EXIT));
}

TEST(TheDriver, FailsATestThatLeavesSomethingBehind) {
    const struct {
        void (*leave)();
        const char* complaint;
    } cases[] = {
        {[] { logError("Spilt milk"); }, "Spilt milk"},
        {[] { ++*InputService::BlockTouchInputs; }, "a touch block"},
        {[] { publish(UpdateGameStateEvent{.GameState = GameStateTypes::ChestOpening}); }, "ChestOpening"},
        {[] { publish(SaveGameLockStateChangeEvent{LockStateTypes::LockSaveData}); }, "a save lock"},
        {[] { Game::current().timeScale = 2; }, "a time scale"},
    };
    for (const auto& each : cases) {
        EXPECT_NONFATAL_FAILURE(
            {
                Driver game;
                game.frameSeconds = 2;
                each.leave();
            },
            each.complaint);
    }
}

TEST(TheDriver, ClosesAWebPageOnItsWayBackToTheLevel) {
    Driver game;
    game.backToLevel();
    const auto isOpen = [&] { return bool(game.service<MockPlatformDialog>().Shown()); };
    OpenURL("https://tollmark.example/store");
    game.waitUntil("the page", isOpen);
    game.backToLevel();
    EXPECT_FALSE(isOpen());
}

TEST(TheDriver, KillsWithoutASaveAndComesBackLater) {
    const DateTime date = DateTime::Of(2031, 5, 6);
    Driver game({.date = date});
    game.account().HasRemovedAds = true;
    game.kill();
    game.start(TimeSpan::FromHours(5));
    EXPECT_FALSE(game.account().HasRemovedAds);
    EXPECT_NEAR((game.service<ITimeService>().Now() - date).TotalHours(), 5, 0.01);
    game.account().HasRemovedAds = true;
    game.restart();
    EXPECT_TRUE(game.account().HasRemovedAds);
    game.pause(TimeSpan::FromHours(2));
    EXPECT_NEAR((game.service<ITimeService>().Now() - date).TotalHours(), 7, 0.01);
}

TEST(GallerySamples, ExistForEveryPanel) {
    Game game;
    for (const UIPanelReference& each : Asset<UIPanelSettings>("settings/ui/UIPanelSettings")->PanelTemplates)
        EXPECT_TRUE(GallerySample::existsFor(each.panelID)) << each.panelID.ToString() << "; see support/gallery.h";
}
