/*
 * Plays whole stretches of the game through its buttons and messages, then reads back what the
 * game's own analytics and the partners were told. The helpers at the top bring a game to a state,
 * while reported() and toldToPartners() supply the evidence that the tests compare. Consent is the
 * state that runs through many of the tests: it is given, withdrawn or refused, and the collected
 * data must follow it across kills and restarts. Faults and prepared settings that concern the
 * start have to be in place before start() is called, so those tests start the game by hand.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdsPanelIds.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "analytics/partners/AdjustEvents.h"
#include "analytics/reported.h"
#include "app/api/AppPanelIds.h"
#include "core/application/ErrorLogger.h"
#include "core/application/ZendeskContextRecorder.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "debug/tester.h"
#include "engine/storage/files.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "level/api/WorkerMessages.h"
#include "outside/SimulatedFaults.h"
#include "outside/analytics/LocalAnalytics.h"
#include "outside/partners/PartnerMessageLog.h"
#include "player/greedy_player.h"
#include "shop/store_dialog.h"
#include "support/ads.h"
#include "support/orders.h"

namespace analytics_flow {
using namespace TollmarkPanelIds;

void playFirstLevel(Driver& game) {
    // The time limit ends the loop if the player gets stuck on level 1. The test then fails on its
    // expectations instead of hanging.
    GreedyPlayer player(game);
    while (game.level() == 1 && game.time() < 1200) player.act();
    game.backToLevel();
}

void openDataSettings(Driver& game) {
    game.tap(HUD, "Settings");
    game.tap(POPUP_SETTINGS, "Data");
}

void deleteEverything(Driver& game) {
    openDataSettings(game);
    game.tap(POPUP_DATATRACKING_SETTINGS, "Delete");
    // The field has to be tapped before typing, and the word has to stand in it before Confirm is
    // tapped.
    game.tap(POPUP_DATATRACKING_SETTINGS, "Word");
    game.type("delete");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Confirm");
}

const AdjustEventTokens& tokens() { return *Asset<AdjustEventTokens>("settings/analytics/AttributionEvents"); }
bool partnersHeard(const Driver& game, std::string_view name) {
    // The search includes the key and both quotes, so a name counts only as a whole: "LTE_Started"
    // would not be found in a longer name that merely begins with it.
    return toldToPartners(game).find(format(R"("name":"{}")", name)) != std::string::npos;
}

TEST(AnalyticsFlow, WhoAgreesFindsTheirPlayUntilTheyOptOutAndDeleteIt) {
    Driver game({.isNew = true});
    // Recording begins before play. The reference keeps growing with each merge, so its size can
    // later be compared with the reported count.
    const auto& merges = game.record<WorkersMergedEvent>();
    playFirstLevel(game);

    // Stage, minigame and initialisation events are strung together in the order of their reports,
    // which lets one string comparison check their sequence. The names of all events go into the
    // set, where order does not matter.
    std::string story;
    std::set<std::string> names;
    for (const Reported& event : reported(game)) {
        names.insert(event.name);
        if (event.name == "stageEvent")
            story += format("{}:{} ", event["stageNumber"].asInteger(), event["stageStatus"].asText());
        if (event.name == "minigameEvent") story += event["minigameStatus"].asText() + " ";
        if (event.name == "initialiseComplete") story += event["initialisationName"].asText() + ", ";
    }
    // Only the tail is compared, so the start may report further steps before it. The minigame has
    // to run from ENTRY to EXIT between the completion of level 1 and the start of level 2.
    EXPECT_TRUE(story.ends_with("Game Started, 1:COMPLETED ENTRY STARTED COMPLETED EXIT 2:STARTED ")) << story;
    // If the save step is missing, find gives npos, the largest value, and the comparison fails as
    // well.
    EXPECT_LT(story.find("Playfab Save Data"), story.find("1:STARTED")) << "it has waited for the save";
    for (const char* name : {"clientDeviceSpecs", "nodeEvent", "claimEvent", "transactionEvent", "upgradeEvent"})
        EXPECT_TRUE(names.contains(name)) << name;

    const std::vector<Reported> mergeEvents = reported(game, "mergeEvent");
    ASSERT_EQ(mergeEvents.size(), merges.size());
    const Json& merge = mergeEvents.at(0)["mergeParameters"];
    // The first merge joins workers of level 1 into one of level 2, and the speed has to change
    // with the level.
    EXPECT_EQ(merge["targetParams"]["lv"], 1);
    EXPECT_EQ(merge["resultParams"]["lv"], 2);
    EXPECT_NE(merge["resultParams"]["spd"], merge["targetParams"]["spd"]);
    const std::vector<Reported> stages = reported(game, "stageEvent");
    // Index 1 is the completion of level 1 and index 2 the start of level 2. The merge count
    // belongs to one stage: it holds all merges at the completion and is back at 0 when the next
    // stage starts.
    EXPECT_EQ(stages.at(1)["stageSummary"]["workers"]["mergeEvents"], merges.size());
    EXPECT_GT(stages[1]["stageSummary"]["factories"]["automated"].asInteger(), 0);
    EXPECT_EQ(stages.at(2)["stageSummary"]["workers"]["mergeEvents"], 0);
    EXPECT_TRUE(partnersHeard(game, "MainCampaignStageCompleteStage1"));
    EXPECT_TRUE(partnersHeard(game, tokens().MainCampaignCompletedIDs.at(1)));
    EXPECT_TRUE(partnersHeard(game, tokens().GenericUpdate));

    openDataSettings(game);
    game.tap(POPUP_DATATRACKING_SETTINGS, "Share");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Agree");
    // The kill follows the opt-out directly. That the opt-out is still the last report after the
    // new start shows two things: it was already stored, and the new start added nothing behind
    // it.
    game.kill();
    game.start();
    EXPECT_EQ(reported(game).back()["complianceState"], "TOGGLE: OPT-OUT");

    deleteEverything(game);
    game.waitUntil("it quits", [&] { return game.wantsToQuit(); });
    game.restart();
    // is_empty throws for a path that does not exist, so the folder itself has to be there, with
    // nothing in it.
    EXPECT_TRUE(std::filesystem::is_empty(game.dataFolder() + "/analytics"));
}

// Plays the same minute with and without consent and compares the saves as text. This works only
// while the game is deterministic, and it fails as soon as consent influences play or the saved
// totals.
TEST(AnalyticsFlow, WhoDeclinesLeavesNothingAndPlaysTheSameGame) {
    const auto play = [](bool consents) {
        Driver game({.level = 6, .consents = consents});
        GreedyPlayer player(game);
        while (game.time() < 60) player.act();
        EXPECT_EQ(std::filesystem::exists(game.dataFolder() + "/analytics"), consents);
        // Totals are kept without consent too. This also prevents the comparison below from
        // passing merely because both saves hold no totals.
        EXPECT_GT(game.account().AnalyticsSaveData->AnalyticsTrackForStage.workers.spawned, 0);
        return dump(*game.account().MainCampaignData) + dump(*game.account().AnalyticsSaveData);
    };
    EXPECT_EQ(play(true), play(false));
}

// Triggers events for the game's own analytics and for each partner. Returns the partners' log, followed by the names
// of the game's own events.
std::string folderAfterSomePlay(Driver& game) {
    game.backToLevel();
    game.tap(HUD, "IncomeBoost");
    game.tap(POPUP_ADWATCH_INCOMEBOOST, "Video/Ready");
    watchAd(game);
    FireBaseEvents::LogException("The oven is cold");
    game.backToLevel();
    std::string all = toldToPartners(game);
    for (const Reported& event : reported(game)) all += event.name + " ";
    return all;
}

TEST(AnalyticsFlow, TheSwitchHoldsAtOnceForEverybodyAlsoWhenTheyDoNotListen) {
    for (const bool listen : {true, false}) {
        SCOPED_TRACE(listen);
        Driver game({.level = 4, .consents = false});
        // An empty string means that neither the partners' log nor the game's own events received
        // anything.
        EXPECT_EQ(folderAfterSomePlay(game), "");

        openDataSettings(game);
        // Opting in takes this one tap, whereas opting out below needs Agree as well.
        game.tap(POPUP_DATATRACKING_SETTINGS, "Share");
        const std::string shared = folderAfterSomePlay(game);
        for (const char* part : {"complianceEvent", "adEvent", "ad_impression", "ad_revenue", "The oven is cold"})
            EXPECT_NE(shared.find(part), shared.npos) << part;

        for (const char* call : {"StopDataCollection", "SetConsent"}) {
            // In the second round the calls that should stop the partners fail. The expectations
            // stay the same, so the game itself has to hold back what it would send.
            if (!listen) game.service<SimulatedFaults>().Of[call] = SimulatedFaults::Fails;
        }
        openDataSettings(game);
        game.tap(POPUP_DATATRACKING_SETTINGS, "Share");
        game.tap(POPUP_DATATRACKING_SETTINGS, "Agree");
        // The helper lists the game's own events last, each followed by a space. The old text plus
        // one "complianceEvent " therefore means that the opt-out was reported and that the whole
        // second round of play added nothing, to the partners' log either.
        EXPECT_EQ(folderAfterSomePlay(game), shared + "complianceEvent ");
        game.kill();
        game.start(TimeSpan::FromHours(8));
        EXPECT_EQ(folderAfterSomePlay(game), shared + "complianceEvent ");
    }
}

TEST(AnalyticsFlow, ADeletionWhileCollectingTakesWhatWaitsAndTheOlderFilesToo) {
    Driver game({.level = 4});
    folderAfterSomePlay(game);
    // Files with the suffix .old are put beside both logs, so a deletion that removes only the
    // current files would leave something behind.
    for (const char* file : {LocalAnalytics::File, PartnerMessageLog::File})
        ASSERT_TRUE(writeFile(game.dataFolder() + file + ".old", "{}"));
    deleteEverything(game);
    // This comes after the confirmation but before the game quits, and must not bring a file back.
    FireBaseEvents::LogException("The oven is cold");
    game.waitUntil("it quits", [&] { return game.wantsToQuit(); });
    // The folder is examined only after closing, so that anything written during shutdown would be
    // noticed.
    game.close();
    EXPECT_TRUE(std::filesystem::is_empty(game.dataFolder() + "/analytics"));
}

TEST(AnalyticsFlow, AMinimisedGameHasWrittenAll) {
    Driver game;
    publish(StageAnalyticEvent{StageAnalyticEvent::Completed});
    // The kill comes right after the pause, so the event has to be written by then. Index 1 is
    // used because another stage event precedes it.
    game.pause(TimeSpan::FromSeconds(1));
    game.kill();
    EXPECT_EQ(reported(game, "stageEvent").at(1)["stageStatus"], "COMPLETED");
}

TEST(AnalyticsFlow, AnEventHasItsOwnNamesAndTotals) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    game.grant(CurrencyTypes::Elixir, 7);
    game.grant(CurrencyTypes::Trophy, 1);
    const Reported event = reportsOf(game, StageAnalyticEvent{}).at(0);
    EXPECT_EQ(event["stageParameters"]["featureId"], "LTE_Carousel");
    // Elixir carries the event's prefix and trophy does not. The amounts are exactly those granted
    // above, so the totals of the main game are not mixed in.
    EXPECT_EQ(event["stageSummary"]["totalClaimed"].write(), R"({"LTE_elixir":7.0,"trophy":1.0})");
    EXPECT_GT(event["stageSummary"]["featurePos"].asInteger(), 0);
    // The wallet is wrapped in a nameless report only to use keys(), which joins the keys with
    // spaces. Further currencies may follow the listed ones.
    EXPECT_TRUE((Reported{"", event["playerWallet"]})
                    .keys()
                    .starts_with("LTE_gold gem LTE_elixir LTE_flag LTE_trophy LTE_syrup LTE_battlepasspoints"));
    EXPECT_EQ(event["playerProgressionSummary"]["townsCompleted"], "5");
    EXPECT_EQ(event["playerProgressionSummary"]["lteSeen"], "1");
    EXPECT_EQ(event["playerProgressionSummary"]["lteParticipated"], "1");
    // The trophy counted for the event must not appear in the totals that the account keeps for
    // the main game.
    EXPECT_FALSE(game.account().AnalyticsSaveData->AnalyticsTrackForStage.totalClaimed.contains(CurrencyTypes::Trophy));
    EXPECT_TRUE(partnersHeard(game, "LTE_Started"));
    EXPECT_TRUE(partnersHeard(game, tokens().LTEStarted));
    const std::string entered = event["stageParameters"]["featureEntryDte"].asText();
    // The seconds begin after four leading characters. The min keeps substr from throwing on a
    // shorter text, which then reads as 0 and fails the comparison.
    EXPECT_NEAR(std::atof(entered.substr(std::min<size_t>(4, entered.size())).c_str()), game.now().ToUnixSeconds(), 60);
    publish(LTEClaimedAnalyticEvent());
    EXPECT_TRUE(partnersHeard(game, "LTE_Claimed"));
    EXPECT_TRUE(partnersHeard(game, tokens().LTEClaimed));
}

TEST(AnalyticsFlow, TheDeviceIsReportedWithTheRemoteConfigurationsVersion) {
    Driver game({.startsByHand = true});
    // The configuration has to be written before the start, which is why this game starts by hand.
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteVersion": 7}})");
    game.start();
    const std::vector<Reported> reports = reported(game, "clientDeviceSpecs");
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["deviceSpec"]["RemoteConfigVersion"], "7");
}

TEST(AnalyticsFlow, NoFailingAnalyticsKeepAPurchaseFromThePlayer) {
    for (const char* call : {"StartDataCollection", "RecordEvent", "SetConsent", "TrackEvent", "LogBreadCrumb"}) {
        SCOPED_TRACE(call);
        // The fault is set while the program is being prepared, because StartDataCollection may
        // already run during the start. The name is captured by copy, so the function does not
        // depend on the loop variable.
        const auto spoil = [=](Scope& program) { program.get<SimulatedFaults>().Of[call] = SimulatedFaults::Throws; };
        Driver game({.level = 3, .prepare = spoil, .startsByHand = true});
        // The error is announced before the start for the same reason. The failure has to be
        // logged, yet the gems must still arrive.
        game.expectError(format("{} broke off", call));
        game.start();
        const double gems = game.wallet(CurrencyTypes::Gem);
        buyProduct(game, "GemsPinch");
        EXPECT_GT(game.wallet(CurrencyTypes::Gem), gems);
    }
}

TEST(AnalyticsFlow, OfATesterOnlyTheStartIsReported) {
    Tester game;
    game.wait(1);
    const std::vector<Reported> events = reported(game);
    // Without this the loop below would pass on an empty list.
    EXPECT_FALSE(events.empty());
    for (const Reported& event : events) EXPECT_TRUE(event.name.starts_with("initialise")) << event.name;
    EXPECT_NE(toldToPartners(game).find("Debug Enabled"), std::string::npos);
    // With this option set, the same kind of stage event that is otherwise held back for a tester
    // is reported.
    game.write("Device Options", "AllowEventsOnDebugProdBuilds", DebugText(true));
    EXPECT_EQ(reportsOf(game, StageAnalyticEvent{}).size(), 1u);
}

TEST(AnalyticsFlow, ALevelThatATesterFinishesIsNoPlayers) {
    Tester game;
    publish(GateOpenedEvent{.IsFinalGate = true});
    game.wait(0.5);
    // The first test expects this same name after a player finishes level 1, so a renamed event
    // cannot make this check pass unnoticed.
    EXPECT_FALSE(partnersHeard(game, "MainCampaignStageCompleteStage1"));
    game.close();
}

TEST(AnalyticsFlow, AnErrorOfTheStartReachesTheCrashReportsOnceAndTheSupportsPage) {
    Tester game({.startsByHand = true});
    game.expectError("The oven is cold");
    game.launch();
    game.waitUntil("the splash screen", [] {
        // The logger may not exist yet this early, so it is looked up without insisting. The error
        // is logged only once the logger forwards errors, and while the splash screen is still to
        // go.
        const auto* logger = ServiceUtilities::TryGetServiceItem<ErrorLogger>();
        return logger && logger->SendErrorsToCrashlytics;
    });
    logError("The oven is cold");
    game.waitFor(HUD);
    game.waitUntilGone(SPLASH_SCREEN);
    logError("The oven is cold again");
    game.wait(1);
    const std::string crashes = toldToPartners(game);
    ASSERT_NE(crashes.find("The oven is cold"), crashes.npos);
    // The later message begins with the same words. A single occurrence therefore proves both that
    // the first error was sent once and that the one logged after the start was not sent at all.
    EXPECT_EQ(crashes.find("The oven is cold"), crashes.rfind("The oven is cold"));
    EXPECT_TRUE(
        std::ranges::count(*ZendeskContextRecorder::Contexts, "Custom: Level_Entered", &ZendeskContext::Message));

    game.expectError("H4sI");  // the start of every compressed payload: a gzip header in base64
    // The compressed log makes a round trip: it is pasted into the support option, unpacked and
    // printed. TestBody is the function that TEST defines, so the trace has to begin at the caller
    // of logError.
    game.write("Support Options", "CompressedMessage", game.service<ErrorLogger>().GetCompressedJson());
    const std::string printout = game.printed("Support Options", "PrintDecompressedMessage");
    EXPECT_NE(printout.find("Log: The oven is cold \nCount: 1 \nTrace: TestBody"), printout.npos) << printout;
}
}  // namespace analytics_flow
