// Tests that players can rely on the game, even with old saves, after crashes and during outages.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/api/AppPanelIds.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveFile.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "hud/api/HudPanelIds.h"
#include "level/workers/WorkerFactory.h"
#include "outside/LocalBackend.h"
#include "outside/SimulatedFaults.h"
#include "outside/ads/LocalAdMediation.h"
#include "outside/billing/LocalBilling.h"
#include "outside/notifications/LocalNotificationScheduler.h"
#include "player/campaign.h"
#include "player/monkey.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"

using namespace TollmarkPanelIds;

namespace {

// A product that grants one trophy. Nothing else adds or removes trophies in the main campaign, so their number shows
// how many purchases were delivered.
const ContentTexts trophyOnSale = {
    {"GameData/shop/store/trophy.json",
     R"({"type": "IAPProduct", "generalProductId": "trophy", "metaData": {"title": "A trophy", "price": 1}})"},
    {"GameData/shop/products/OneTrophy.json",
     R"({"type": "IAPData", "IAPProduct": "GameData/shop/store/trophy", "RewardGrantingType": "DirectNoVisuals",
        "AllRewards": [{"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Trophy", "Amount": 1}}]})"}};

void killWhilePaying(Driver& game, double afterSeconds) {
    game.backToLevel();
    auto& purchases = game.service<IAPService>();
    run(purchases.PurchaseItem(*purchases.FindIAPData("OneTrophy"), {.forceMainGame = true}));
    game.interruptAt = game.time() + afterSeconds;
    try {
        pressOnDialog(game, LocalBilling::Pay);
        while (true) game.frame();
    } catch (Driver::Interrupted) {
    }
    game.kill();
    game.start();
}

struct LongKills : testing::TestWithParam<int> {};

}  // namespace

// Loads a save from an early version of the game, which had only one level. It was made after seven minutes of play.
TEST(OldSave, LoadsAndPlaysOn) {
    const auto bringSave = [](Scope& program) {
        const std::string path = SaveFile::PathIn(program.get<ProgramOptions>().data);
        if (!fileExists(path))
            ASSERT_TRUE(writeFile(
                path, *readFile(ContentFiles::folder() + "/../tests/core/save/data/from_the_first_quarry.dat")));
    };
    Driver game({.isNew = true, .date = DateTime::Of(2026, 12, 27), .prepare = bringSave});
    game.expectError("none for building at position");  // the level's map has changed since then
    EXPECT_EQ(game.account().SaveVersion->SaveGameSource, "LocalSaveFile");
    EXPECT_GT(game.service<WorkerFactory>().GetHighestActiveWorkerLevelIndex(), 1);
    game.picture("loaded");
    playLevel(game);
    game.restart();
    EXPECT_EQ(game.level(), 2);
}

// 1,000 kills in all.
INSTANTIATE_TEST_SUITE_P(Levels, LongKills, testing::Values(2, 4, 6, 9, 12, 15, 22, 30),
                         testing::PrintToStringParamName());

TEST_P(LongKills, LoseNoSaveAndNothingThatWasPaidFor) {
    const auto seed = uint32_t(GetParam());
    Driver game({.level = GetParam(), .seed = seed, .content = trophyOnSale});
    Monkey monkey(game, seed);
    Random random(seed);
    std::ptrdiff_t paid = 0;
    for (int kill = 0; kill < 125; ++kill) {
        monkey.play(random.Range(1, 6));
        kill % 4 ? monkey.kill() : killWhilePaying(game, random.Range(0.f, 2.f));
        game.waitUntil("every order is confirmed", [&] { return game.service<LocalBilling>().OpenOrderCount() == 0; });
        paid = std::ranges::count(game.service<LocalBilling>().Orders().All(), "trophy", &StoreOrderRecord::ProductId);
        ASSERT_EQ(game.service<PlayerCurrencies>().GetCurrency(CurrencyTypes::Trophy, true), double(paid))
            << "kill " << kill;
    }
    EXPECT_GT(paid, 10);
}

TEST(LongOutages, TheGameStartsOrSaysWhyNot) {
    constexpr double forEver = 1e9;
    struct Outage {
        std::string name;
        std::function<void(Scope& program)> begin;
        bool mayStopTheStart = false;  // only outages of the backend may prevent the first start
    };
    std::vector<Outage> outages = {
        {"the backend is silent", [](Scope& program) { program.get<LocalBackend>().Delay = forEver; }, true},
        {"there is no store", [](Scope& program) { program.get<LocalBilling>().Faults.IsUnavailable = true; }},
        {"the store throws", [](Scope& program) { program.get<LocalBilling>().Faults.SetUpsThatThrow = 1000; }},
        {"the store is silent", [](Scope& program) { program.get<LocalBilling>().Faults.Delay = forEver; }},
        {"there are no videos", [](Scope& program) { program.get<LocalAdMediation>().NoFills = 1000; }},
        {"videos never load", [](Scope& program) { program.get<LocalAdMediation>().LoadSeconds = forEver; }},
        {"nobody shows reminders",
         [](Scope& program) {
             static_cast<RecordingNotificationDisplay&>(*program.get<LocalNotificationScheduler>().Display).IsAllowed =
                 false;
         }},
    };
    for (const char* operation :
         {"Login", "GetTime", "GetTitleData", "GetCatalogItems", "GetUserInventory", "GetUserData", "GetObjects",
          "GetFiles", "GetFile", "GetAccountInfo", "GetPlayerProfile", "InitializeRemoteConfig", "GetRemoteConfig",
          "UpdateUserData", "SetObjects", "InitiateFileUploads", "ReportDeviceInfo", "WriteTelemetryEvent"}) {
        outages.push_back({format("{} fails", operation),
                           [operation](Scope& program) {
                               for (int i = 0; i < 200; ++i) program.get<LocalBackend>().DropNext(operation);
                           },
                           true});
        outages.push_back({format("{} is silent", operation),
                           [operation](Scope& program) { program.get<LocalBackend>().Unanswered = operation; }, true});
    }
    for (const char* operation :
         {"AdvertisingId", "CheckAndFixDependencies", "GetDebugIds", "Initialise", "LoadAchievements",
          "RequestDeviceId", "StartAttribution", "StartPurchaseAnalytics", "UpdateConsent"}) {
        for (const auto kind : {SimulatedFaults::Fails, SimulatedFaults::Throws, SimulatedFaults::Silent})
            outages.push_back({format("{}: fault {}", operation, kind),
                               [=](Scope& program) { program.get<SimulatedFaults>().Of[operation] = kind; }});
    }

    for (const Outage& outage : outages) {
        for (const bool hasBegunBefore : {false, true}) {
            SCOPED_TRACE(format("{}, {}", outage.name, hasBegunBefore ? "later" : "the first start"));
            bool isOut = !hasBegunBefore;
            const auto begin = [&](Scope& program) {
                if (isOut) outage.begin(program);
            };
            Driver game({.level = 8, .prepare = begin, .startsByHand = true});
            game.frameSeconds = 0.3;
            if (hasBegunBefore) {
                game.start();
                game.close();
                isOut = true;
            }
            game.launch();
            const auto isPlayable = [&] { return game.shows(HUD) && !game.shows(SPLASH_SCREEN); };
            const auto isTold = [&] { return game.shows(SPLASH_SCREEN) && game.topPanel() != SPLASH_SCREEN; };
            while (game.time() < 200 && !isPlayable() && !isTold()) game.frame();
            EXPECT_TRUE(isPlayable() || (!hasBegunBefore && outage.mayStopTheStart && isTold()));
            EXPECT_TRUE(!hasBegunBefore || game.time() < 30) << game.time();
            if (isPlayable()) game.backToLevel();
            game.close();
            for (const std::string& error : game.unexpectedErrors()) game.expectError(error);
        }
    }
}
