#include <gtest/gtest.h>

#include <filesystem>

#include "account/api/AccountPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "app/api/GameModeMessages.h"
#include "backend/api/BackendLostEvent.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/SaveFile.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "outside/database/Database.h"
#include "shop/store_dialog.h"
#include "support/driver.h"
#include "ui/api/UiPanelIds.h"

using namespace TollmarkPanelIds;

namespace {
// Locks the local backend's database, as if another instance of the game were using it.
class TakenBackend {
public:
    explicit TakenBackend(const std::string& folder) : _database(folder + "/players.db") {
        _database.Run("CREATE TABLE IF NOT EXISTS taken (id TEXT)");
    }

private:
    Database _database;
};

void expectRefusals(Driver& game) {
    for (const char* part : {"database is locked", "Playfab Error Thrown", "automatically login"})
        game.expectError(part);
}
bool isConnected(Driver& game) { return game.service<TollmarkPlayfabService>().IsInitialized; }
void saveNow(Driver& game) {
    publish(SaveGameEvent{.ForceSave = true});
    game.wait(1);
}
}  // namespace

TEST(BackendAway, ThePlayerGoesOnWithTheSaveOfThisDeviceAndTheCloudJoins) {
    Driver game({.level = 3});
    expectRefusals(game);
    game.expectError("ServerInterpreter cannot be called");  // the settings popup asks for the linked account
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.close();
    {
        const TakenBackend taken(game.dataFolder() + "/backend");
        game.start();
        EXPECT_EQ(game.level(), 3);
        EXPECT_FALSE(isConnected(game));
        game.grant(CurrencyTypes::Gem, 50);
        buyProduct(game, "GemsPinch");
        game.tap(HUD, "Settings");
        game.tap(POPUP_SETTINGS, "Close");
        game.restart();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 150);
    }
    const auto& skips = game.record<TriggerTimeSkipEvent>();
    game.waitUntil("the cloud", [&] { return isConnected(game); });
    game.wait(2);
    EXPECT_EQ(skips.size(), 1u) << "the level catches up with the backend's time";
    game.kill();
    ASSERT_TRUE(removeFile(SaveFile::PathIn(game.dataFolder())));
    game.start();
    game.wait(2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 150) << "as the cloud has it";
    EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
}

// The backend accepts calls, but never answers those of `operation`. An empty name stands for all operations.
TEST(BackendAway, WhoseOperationsNeverAnswerKeepsNobodyFromPlaying) {
    for (const char* operation : {"", "GetTime", "InitializeRemoteConfig", "GetRemoteConfig"}) {
        SCOPED_TRACE(operation);
        bool isSilent = false;
        const auto silence = [&](Scope& program) {
            auto& backend = program.get<LocalBackend>();
            if (isSilent && *operation) backend.Unanswered = operation;
            if (isSilent && !*operation) backend.Delay = 1e9;
        };
        Driver game({.level = 3, .prepare = silence});
        game.close();
        isSilent = true;
        if (!*operation) {
            for (const char* error : {"there was no answer", "automatically login", "No user logged in"})
                game.expectError(error);
        }
        game.start();
        EXPECT_LT(game.time(), 25);
        EXPECT_EQ(game.level(), 3);
    }
}

TEST(BackendAway, ANightWithTheGameOpenIsPaidByTheClockOfTheDevice) {
    Driver game({.level = 3});
    expectRefusals(game);
    game.close();
    const TakenBackend taken(game.dataFolder() + "/backend");
    game.start();
    const double gold = game.wallet(CurrencyTypes::Gold);
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    for (const double hours : {0.1, 10.0}) game.sleep(TimeSpan::FromHours(hours));
    game.backToLevel();
    EXPECT_FALSE(isConnected(game));
    EXPECT_NEAR((game.wallet(CurrencyTypes::Gold) - gold) / income, 10.1 * 3600, 60);
}

// A machine without a network often has a wrong clock, too.
TEST(BackendAway, NothingIsLostThatWasPlayedByAClockThatWasBehind) {
    Driver game({.level = 3});
    expectRefusals(game);
    saveNow(game);
    game.close();
    double gems = 0;
    {
        const TakenBackend taken(game.dataFolder() + "/backend");
        game.start(TimeSpan::FromHours(-8));
        game.grant(CurrencyTypes::Gem, 50);
        gems = game.wallet(CurrencyTypes::Gem);
        game.close();
    }
    game.start(TimeSpan::FromHours(9));
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
}

// A login expires after a day.
TEST(BackendAway, ALoginThatCannotBeRenewedDisturbsNobody) {
    // 12 lost answers keep the player logged out for over half a minute. 0 stands for login requests that time out.
    for (const int lostAnswers : {1, 12, 0}) {
        SCOPED_TRACE(lostAnswers);
        Driver game({.level = 3});
        const bool isSilent = lostAnswers == 0;
        for (const char* part :
             {isSilent ? "there was no answer" : "the connection broke off", "automatically login", "Relogin failed"})
            game.expectError(part);
        if (lostAnswers != 1) game.expectError("No user logged in");
        const auto& losses = game.record<BackendLostEvent>();
        game.frameSeconds = 60;
        game.wait(23.9 * 3600);
        EXPECT_TRUE(losses.empty());
        for (int i = 0; i < lostAnswers; ++i) game.service<LocalBackend>().DropNext("Login");
        if (isSilent) game.service<LocalBackend>().Unanswered = "Login";
        game.waitUntil("the login's end", [&] { return !losses.empty(); }, 3600);
        game.frameSeconds = 0.05;
        game.backToLevel();
        game.wait(2);
        EXPECT_EQ(isConnected(game), lostAnswers == 1);
        game.grant(CurrencyTypes::Gem, 50);
        buyProduct(game, "GemsPinch");
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), isConnected(game) ? 0 : 1)
            << "what was played elsewhere may still replace this";
        const double gems = game.wallet(CurrencyTypes::Gem);
        game.wait(isSilent ? 60 : 0);
        game.service<LocalBackend>().Unanswered = "";
        game.waitUntil("the cloud", [&] { return isConnected(game); }, 60);
        game.wait(2);
        EXPECT_FALSE(game.wantsToQuit());
        game.kill();
        ASSERT_TRUE(removeFile(SaveFile::PathIn(game.dataFolder())));
        game.start();
        game.wait(2);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems) << "as the cloud has it";
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
    }
}

// The backend's clock differs from the device's. If it is ahead, some of the time away is only paid once the backend
// answers.
TEST(BackendAway, ItsTimeTakesNothingOfWhatWasPaid) {
    const struct {
        double hoursAhead;   // how far the backend's clock is ahead of the device's
        double hoursAway;    // how long the game was closed before the start without the backend
        double hoursMissed;  // how many of these hours are only paid once the backend answers
    } cases[] = {{-24, 0, 0}, {-3, 8, 0}, {3, 0, 0}, {3, 8, 3}, {24, 1, 1}};
    for (const auto [hoursAhead, hoursAway, hoursMissed] : cases) {
        SCOPED_TRACE(format("{} h ahead, {} h away", hoursAhead, hoursAway));
        Driver game({.level = 12,
                     .prepare = [=](Scope& program) { program.get<LocalBackend>().SecondsAhead = hoursAhead * 3600; }});
        expectRefusals(game);
        saveNow(game);
        game.close();
        {
            const TakenBackend taken(game.dataFolder() + "/backend");
            game.start(TimeSpan::FromHours(hoursAway));
            game.service<IncomeBoostsService>().AddBoost();
            publish(GrantVizeDozidEvent{.MinsToGrant = 60});
            publish(GainDareDiriReductionBattlePassEvent{60});
            game.wait(1);
        }
        const int64_t before = game.service<ITimeService>().NowTicks();
        const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
        double gold = 0;
        game.hear<GrantCurrencyEvent>([&gold](const GrantCurrencyEvent& grant) {
            if (grant.CollectionMethod == CollectionMethodTypes::FromBuilding_Automated) gold += grant.Amount;
        });
        const auto& levels = game.record<LoadMiningGameEvent>();
        game.waitUntil("the right time", [&] { return !levels.empty(); });
        game.backToLevel();
        const double hoursForward = TicksToSeconds(game.service<ITimeService>().NowTicks() - before) / 3600;
        EXPECT_NEAR(hoursForward, hoursAhead, 0.1);
        EXPECT_NEAR(game.service<IncomeBoostsService>().TimeRemaining().TotalSeconds() / 60, 60, 2);
        EXPECT_NEAR(game.service<VizeDozidService>().GetRemainingTime() / 60, 60, 2);
        EXPECT_NEAR(game.service<GoldenDareDiriSpawner>().DareDiriReductionRemaining().TotalMinutes(), 60, 2);
        EXPECT_NEAR(gold / income / 3600, hoursMissed, 0.1);
        EXPECT_EQ(levels.size(), 1u);
    }
}

TEST(BackendAway, ItsTimeTakesNothingOfWhatAnEventsPlayerHasPaid) {
    double secondsAhead = 0;
    Player player = eventPlayer();
    player.prepare = [&](Scope& program) { program.get<LocalBackend>().SecondsAhead = secondsAhead; };
    Driver game(player);
    expectRefusals(game);
    enterEvent(game);
    saveNow(game);
    game.close();
    {
        const TakenBackend taken(game.dataFolder() + "/backend");
        secondsAhead = 3 * 3600;
        game.start();
        game.service<IncomeBoostsService>().AddBoost();
        publish(GrantVizeDozidEvent{.MinsToGrant = 60});
        game.wait(1);
    }
    const auto& levels = game.record<LoadMiningGameEvent>();
    game.waitUntil("the right time", [&] { return !levels.empty(); });
    game.backToLevel();
    EXPECT_TRUE(game.service<ActiveCampaign>().IsEvent());
    EXPECT_NEAR(game.service<IncomeBoostsService>().TimeRemaining().TotalSeconds() / 60, 60, 2);
    EXPECT_NEAR(game.service<VizeDozidService>().GetRemainingTime() / 60, 60, 2);
}

// The clock is corrected after the player has tapped "Start", but before the event's first level. It then turns out
// that the event has not begun yet, or that a later one is running, in which the player already has flags.
TEST(BackendAway, ItsTimeKeepsThePlayerFromEnteringAnEventOfAnotherTime) {
    for (const double hoursAhead : {50, -72}) {  // how far the device's clock is ahead of the backend's
        SCOPED_TRACE(hoursAhead);
        double secondsAhead = 0;
        const bool isAhead = hoursAhead > 0;
        Driver game({.level = 20,
                     .date = sorbetOpens + TimeSpan::FromHours(isAhead ? -40 : 24),
                     .prepare = [&](Scope& program) { program.get<LocalBackend>().SecondsAhead = secondsAhead; }});
        expectRefusals(game);
        if (!isAhead) {
            enterEvent(game);
            game.grant(CurrencyTypes::Flag, 2);
            leaveEvent(game);
        }
        saveNow(game);
        game.close();
        {
            const TakenBackend taken(game.dataFolder() + "/backend");
            secondsAhead = -hoursAhead * 3600;
            game.start(TimeSpan::FromHours(hoursAhead));
            openEventTab(game);
        }
        game.waitUntil("the backend", [&] { return isConnected(game); });
        game.tap(HUD, "Preview/Start");
        waitForCampaign(game, false);
        EXPECT_EQ(game.level(), 20);
        EXPECT_EQ(game.service<LTEService>().Flags(), isAhead ? 0 : 2);
    }
}

TEST(BackendAway, NeitherWhatWasPlayedElsewhereNorWhatWasBoughtHereIsLost) {
    for (const double hours : {1.0, -8.0}) {  // how far the other device's clock is ahead
        SCOPED_TRACE(hours);
        const TemporaryFolder cloud, otherData;
        const auto share = [&](Scope& program) { program.get<ProgramOptions>().backend = cloud.path(); };
        Driver game({.level = 3, .prepare = share});
        expectRefusals(game);
        saveNow(game);
        game.close();
        const std::string save = SaveFile::PathIn(game.dataFolder()), old = *readFile(save);
        game.start(TimeSpan::FromHours(hours));
        for (int deed = 0; deed < 5; ++deed) {
            game.grant(CurrencyTypes::Gem, 100);
            game.wait(0.1);
        }
        const double gems = game.wallet(CurrencyTypes::Gem);
        saveNow(game);
        game.close();
        ASSERT_TRUE(writeFile(save, old));  // restores the older save, as on a device that was not used in the meantime
        {
            const TakenBackend taken(cloud.path());
            game.start(TimeSpan::FromHours(1));
            EXPECT_LT(game.wallet(CurrencyTypes::Gem), gems);
            buyProduct(game, "GemsPinch");
        }
        game.getTo(POPUP_FORCE_ReOpen);
        game.restart();
        game.wait(2);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 100);
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0);
    }
}

TEST(BackendAway, WithoutASaveThePlayerHearsWhyAndTriesAgain) {
    Driver game({.isNew = true, .startsByHand = true});
    expectRefusals(game);
    const std::string folder = game.dataFolder() + "/backend";
    ASSERT_TRUE(makeFolder(folder));
    std::optional<TakenBackend> taken(folder);
    game.launch();
    for (int tries = 0; tries < 12; ++tries) {  // together, the attempts take more than a minute
        game.waitFor(POPUP_TRY_AGAIN);
        game.tap(POPUP_TRY_AGAIN, "TryAgain");
        game.waitUntilGone(POPUP_TRY_AGAIN);
    }
    game.waitFor(POPUP_TRY_AGAIN);
    taken.reset();
    game.tap(POPUP_TRY_AGAIN, "TryAgain");
    game.waitUntil("the cloud", [&] { return isConnected(game); }, 8);
    game.backToLevel();
    EXPECT_EQ(game.level(), 1);
}

// Replaces the save with a folder, which cannot be read as a file. File permissions would not stop a test that runs as
// root.
TEST(BackendAway, ASaveThatMayNotBeOpenedIsLeftAlone) {
    Driver game({.level = 3});
    game.expectError("Cannot read");
    game.close();
    const std::string save = SaveFile::PathIn(game.dataFolder());
    std::filesystem::rename(save, save + "-away");
    ASSERT_TRUE(makeFolder(save));
    game.launch();
    game.waitFor(POPUP_TRY_AGAIN);
    game.wait(70);
    EXPECT_TRUE(game.shows(POPUP_TRY_AGAIN));
    EXPECT_FALSE(game.shows(POPUP_ERROR));
    EXPECT_TRUE(std::filesystem::is_directory(save));
    std::filesystem::remove(save);
    std::filesystem::rename(save + "-away", save);
    game.tap(POPUP_TRY_AGAIN, "TryAgain");
    game.backToLevel();
    EXPECT_EQ(game.level(), 3);
}
