#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "account/api/AccountPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "backend/client/ServerService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/SaveReplacedEvent.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/two_computers.h"
#include "engine/base/error.h"
#include "engine/canvas/rectangle.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "minigames/mini_game_player.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "outside/signin/LocalSignIn.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/store_dialog.h"
#include "support/driver.h"
#include "ui/api/UiPanelIds.h"

namespace {
AccountLinkResult signInAndLink(Driver& game) {
    ServerService& server = ServerService::ServerInterpreter();
    game.service<LocalSignIn>().Next = LocalSignIn::Outcomes::Succeed;
    Task<std::string> token = server.Account(LoginKinds::GooglePlay).SignIn(LoginFlags::AllMethods);
    game.waitUntil("the token", [&] { return token.done(); });
    Task<AccountLinkResult> link = server.LinkAccount(LoginKinds::GooglePlay, token.result());
    game.waitUntil("the link", [&] { return link.done(); });
    return link.result();
}

// Copies the game's data to the other computer, then continues on this one, without uploads to the cloud.
void playOnWithoutUploads(Driver& game) {
    game.close();
    copyToTheOtherComputer(game.dataFolder());
    game.start();
    game.wait(2);
    game.service<LocalBackend>().Unanswered = "UpdateUserData";
}

// Makes each login fail once it has downloaded the player's data.
struct BrokenListener : LivingObject {
    BrokenListener() {
        on(*ServerService::OnUserDataReFetch, [this](std::vector<Task<>>& tasks) { tasks.push_back(Fail()); });
    }
    ~BrokenListener() override { end(); }
    Task<> Fail() {
        co_await nextFrame();
        throw Error("no use for it");
    }
};
}  // namespace

TEST(SecondDevice, GetsTheProgressOfTheFirstOnlyByChoice) {
    const TemporaryFolder cloud;
    const auto share = [&](Scope& program) { program.get<ProgramOptions>().backend = cloud.path(); };
    {
        Driver first({.level = 3, .prepare = share});
        EXPECT_EQ(signInAndLink(first), AccountLinkResult::Successful);
        publish(SaveGameEvent{.ForceSave = true});
        first.wait(1);
    }
    Driver second({.date = DateTime::Of(2026, 3, 5), .prepare = share});
    EXPECT_EQ(signInAndLink(second), AccountLinkResult::LinkedAccountAlreadyClaimed);
    second.restart();  // without resolving the conflict; the newer save must not reach the other account
    second.wait(1);
    EXPECT_EQ(second.level(), 1);

    EXPECT_EQ(signInAndLink(second), AccountLinkResult::LinkedAccountAlreadyClaimed);
    ServerService::ServerInterpreter().RememberAccount(LoginKinds::GooglePlay);
    run(second.service<IPlayerDataService>().LocalClearData());
    second.waitUntil("the end", [&] { return second.wantsToQuit(); });
    second.restart();
    EXPECT_EQ(second.level(), 3);
}

// After the choice, the account's login fails at the next start. So the device logs in to its old player, whose save is
// newer.
TEST(SecondDevice, NeverWritesItsOwnGameOverTheOneItHasChosen) {
    struct Case {
        bool untilTheLoginRunsOut, failsHalfway;
    };
    for (const auto& [untilTheLoginRunsOut, failsHalfway] : {Case{false, false}, {true, false}, {true, true}}) {
        const TemporaryFolder cloud;
        bool accountFails = false;
        const auto share = [&](Scope& program) {
            program.get<ProgramOptions>().backend = cloud.path();
            if (std::exchange(accountFails, false)) program.get<LocalBackend>().FailNext("IssueToken", {});
        };
        const auto saveToTheCloud = [](Driver& game) {
            publish(SaveGameEvent{.ForceSave = true});
            game.wait(1);
        };
        {
            Driver first({.level = 3, .prepare = share});
            signInAndLink(first);
            saveToTheCloud(first);
        }
        Driver second({.date = DateTime::Of(2026, 3, 5), .prepare = share});
        saveToTheCloud(second);
        signInAndLink(second);
        run(second.service<IPlayerDataService>().LocalClearData());
        ServerService::ServerInterpreter().RememberAccount(LoginKinds::GooglePlay);
        second.waitUntil("the end", [&] { return second.wantsToQuit(); });
        accountFails = true;
        second.restart();
        ASSERT_EQ(second.level(), 1);

        if (untilTheLoginRunsOut) {
            second.expectError("Relogin failed");
            std::optional<BrokenListener> broken;
            if (failsHalfway) {
                second.expectError("no use for it");
                broken.emplace();
            }
            second.pause(TimeSpan::FromHours(25));
            second.wait(2);
            broken.reset();
            second.getTo(TollmarkPanelIds::POPUP_FORCE_ReOpen);
        }
        second.restart();
        EXPECT_EQ(second.level(), 3);
        EXPECT_TRUE(std::ranges::any_of(std::filesystem::directory_iterator(second.dataFolder()), [](auto& file) {
            return file.path().filename().string().starts_with("PlayerData.dat.replaced");
        }));
    }
}

TEST(SecondDevice, FindsTheLastSaveOfOneThatWasClosedAtTheRateLimit) {
    Driver game;
    for (int i = 0; i < 9; ++i) {
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(0.3);
    }
    game.grant(CurrencyTypes::Gem, 77);
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.close();
    ASSERT_TRUE(removeFile(game.dataFolder() + "/PlayerData.dat"));
    game.start();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
}

// The save of the second computer only counts as newer if the player has played there, however often it was saved.
TEST(SecondDevice, WinsOnlyIfItWasPlayedOn) {
    for (const bool isPlayedOn : {false, true}) {
        SCOPED_TRACE(isPlayedOn);
        Driver game({.level = 3});
        playOnWithoutUploads(game);
        game.grant(CurrencyTypes::Gem, 777);
        const double gems = game.wallet(CurrencyTypes::Gem);
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(0.5);
        game.kill();

        goToTheOtherComputer(game.dataFolder());
        game.start(TimeSpan::FromHours(2));
        game.tap(TollmarkPanelIds::HUD, "Settings");
        game.tap(TollmarkPanelIds::POPUP_SETTINGS, "Close");
        for (int deed = 0; isPlayedOn && deed < 9; ++deed) game.grant(CurrencyTypes::Gem, 1);
        const double gemsThere = game.wallet(CurrencyTypes::Gem);
        EXPECT_LT(gemsThere, gems);
        game.wait(2);
        game.close();

        for (int visit = 0; visit < 2; ++visit) {
            goToTheOtherComputer(game.dataFolder());
            game.start();
            EXPECT_EQ(game.wallet(CurrencyTypes::Gem), isPlayedOn ? gemsThere : gems) << "visit " << visit;
            game.close();
        }
    }
}

// The progress of the first computer never reached the cloud, so the progress of the second one replaces it.
TEST(SecondDevice, GetsWhatWasPaidOnTheFirstOnce) {
    Driver game({.level = 3});
    playOnWithoutUploads(game);
    buyProduct(game, "GemsPinch");
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
    game.kill();

    goToTheOtherComputer(game.dataFolder());
    game.start();
    for (int deed = 0; deed < 5; ++deed) {
        game.grant(CurrencyTypes::Gem, 1);
        game.wait(0.1);
    }
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.wait(2);
    game.close();
    for (int visit = 0; visit < 3; ++visit) {
        goToTheOtherComputer(game.dataFolder());
        game.start();
        game.backToLevel();
        game.wait(2);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 100) << "visit " << visit;
        game.close();
    }
}

TEST(SecondDevice, ShowsNoRewardsThatWereSeenOnTheFirst) {
    Driver game({.level = 5, .save = [](AccountData& account) { account.Currencies[CurrencyTypes::Gem] = 1000; }});
    openTabOf(game, "Shop");
    game.tap(TollmarkPanelIds::HUD, "Chests/Silver");
    game.tap(TollmarkPanelIds::POPUP_SHOP_CHEST_PURCHASE, "Buy");
    game.waitFor(TollmarkPanelIds::POPUP_MULTIREWARDS);
    game.close();
    copyToTheOtherComputer(game.dataFolder());
    for (const bool wasSeen : {false, true, true}) {
        goToTheOtherComputer(game.dataFolder());
        game.start();
        if (!wasSeen) tapThroughRewards(game);
        game.wait(5);
        EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS));
        game.close();
    }
}

// Just looking at the game must not make its save newer, whatever popups appear, and however much the workers have dug.
TEST(SecondDevice, HasNoNewerGameAfterALook) {
    for (const int level : {1, 3, 8, 15, 22, 30}) {
        Driver game({.level = level});
        if (level == 3) openNextGate(game);
        game.close();
        game.start(TimeSpan::FromHours(9));
        const uint64_t saves = game.account().SaveVersion->SaveNumber;
        game.wait(20);
        game.close();
        game.start(TimeSpan::FromHours(30));
        EXPECT_EQ(game.account().SaveVersion->SaveNumber, saves) << "quarry " << level;
    }
}

// Once the cloud's save has replaced the local one, the running game is no longer saved. So the player must not be able
// to continue, wherever they are and however fast they tap.
TEST(SecondDevice, HasTheGameItIsPlayedOnStopHereAtOnce) {
    const struct {
        const char* where;
        void (*go)(Driver& game);
    } cases[] = {{"the quarry", [](Driver&) {}},
                 {"a popup", [](Driver& game) { game.tap(TollmarkPanelIds::HUD, "Settings"); }},
                 {"a mini-game that begins", [](Driver& game) { enterMiniGame(game, "minigames/boards/Board2"); }},
                 {"a level that ends", [](Driver&) { publish(LoadMiningGameEvent()); }}};
    for (const auto& [where, go] : cases) {
        SCOPED_TRACE(where);
        Driver game({.level = 3});
        go(game);
        publish(SaveReplacedEvent());
        game.wait(0.3);
        EXPECT_TRUE(game.shows(TollmarkPanelIds::POPUP_FORCE_ReOpen));
        const SceneObject& quit = game.find(TollmarkPanelIds::POPUP_FORCE_ReOpen, "Quit");
        const Vec2 finger = quit.rectangle()->toScreen(quit.rectangle()->rect().center());
        for (int tap = 0; tap < 60; ++tap) {
            game.tapScreen(finger);
            game.wait(0.15);
            EXPECT_FALSE(game.wantsToQuit()) << "tap " << tap;
        }
        EXPECT_EQ(game.topPanel(), TollmarkPanelIds::POPUP_FORCE_ReOpen);
        game.wait(2);
        game.tap(TollmarkPanelIds::POPUP_FORCE_ReOpen, "Quit");
        EXPECT_TRUE(game.wantsToQuit());
        game.kill();
    }
}
