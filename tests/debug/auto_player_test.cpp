#include <gtest/gtest.h>

#include "app/api/AppPanelIds.h"
#include "core/config/ConfigService.h"
#include "debug/autoplayer/AutoPlayerActions.h"
#include "debug/autoplayer/AutoPlayerInputSystem.h"
#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "debug/console/ConsoleView.h"
#include "debug/tester.h"
#include "engine/base/error.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "level/api/ActivationMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "player/veteran.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/gallery.h"
#include "tutorial/FTUEService.h"

namespace {
const std::string botPage = "Auto Player";

struct LetterNode : AutoPlayerNode {
    LetterNode(char letter, std::string& turns) : letter(letter), turns(turns) {}
    ~LetterNode() override { end(); }
    bool CanExecuteNode() override { return letter != '-'; }
    void Act() override {
        turns += letter;
        if (letter == '!') throw Error("The node has failed");
    }
    char letter;
    std::string& turns;
};

WorkerInstanceBase& addWorker(Driver& game, int levelIndex) {
    auto& workers = game.service<WorkerFactory>();
    const GridVector cell = *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true);
    workers.CreateNewWorkerInstance(levelIndex, RewardBoxTypes::None, cell, -1, true);
    return workers[workers.TotalActiveWorkers() - 1];
}

// Runs the bot with a single node. Without one, the bot only closes whatever covers the level.
struct OneNode : TollmarkAutoPlayerProfile {
    explicit OneNode(const std::string& name = "") {
        if (!name.empty()) Nodes = {{ContentClass::find("AutoPlayerNode_" + name)}};
        publish(StartAutoPlayer{this});
    }
    ~OneNode() override { publish(StopAutoPlayer()); }
};
}  // namespace

TEST(AutoPlayer, NodesTakeTurns) {
    Driver game;
    game.expectError("without an active profile");
    game.expectError("The node has failed");
    const TollmarkAutoPlayerProfile profile;
    const Scope::Injecting level(game.service<Scope>());
    // Each letter is a node. "-" can never act, and "!" throws.
    for (const auto& [letters, expected] : {std::pair<std::string, std::string>("", ""),
                                            {"--", ""},
                                            {"A", "AAAA"},
                                            {"A-C", "ACAC"},
                                            {"-BCD", "BCDB"},
                                            {"A!C", "A!CA"}}) {
        std::string turns;
        AutoPlayerNodes nodes;
        for (const char letter : letters) nodes.push_back(std::make_unique<LetterNode>(letter, turns));
        AutoPlayerService bot;
        bot.StartAutoPlayer();
        EXPECT_FALSE(bot.IsRunning());
        bot.SetProfile(&profile);
        bot.StartAutoPlayer();
        for (int frames = 0; frames < 30 && turns.size() < 4; ++frames, game.frame()) {
            const size_t before = turns.size();
            bot.OnUpdate(nodes);
            if (!turns.ends_with('!')) bot.OnUpdate(nodes);
            EXPECT_LE(turns.size(), before + 1) << "the next one waits until this one has rested";
            if (turns.size() != 1) continue;
            bot.StopAutoPlayer();  // the bot remembers whose turn it is
            bot.OnUpdate(nodes);
            EXPECT_EQ(turns.size(), 1u);
            bot.StartAutoPlayer();
        }
        EXPECT_EQ(turns, expected) << letters;
        bot.end();
    }
}

TEST(AutoPlayer, ThePageChoosesAProfile) {
    Tester game;
    for (const auto& [typed, name] : {std::pair("7", "Stay"), {"1", "Digger"}, {"-4", "Eager"}}) {
        game.write(botPage, "ProfileNum", typed);
        EXPECT_EQ(game.read(botPage, "ProfileId"), name);
        for (const bool runs : {true, false}) {
            game.press(botPage, "ToggleAutoPlayer");
            EXPECT_EQ(game.service<AutoPlayerService>().IsRunning(), runs);
        }
        EXPECT_EQ(game.service<AutoPlayerService>().ActiveProfile()->name(), name);
    }
    game.service<ConfigService>().GetGlobalConfig<TollmarkAutoPlayerProfilesContainer>().Profiles.clear();
    game.write(botPage, "ProfileNum", "2");
    EXPECT_EQ(game.read(botPage, "ProfileId"), "Unassigned Profile");
    game.press(botPage, "ToggleAutoPlayer");
    EXPECT_FALSE(game.service<AutoPlayerService>().IsRunning());
}

TEST(AutoPlayer, FinishesALevelWithTwoCheckpointsAndGoesOnInTheNext) {
    Tester game({.level = 3});
    game.frameSeconds = 0.2;
    const auto& opened = game.record<GateOpenedEvent>();
    const auto hired = [&] { return game.service<WorkerFactory>().CurrentWorkforceData()->TotalWorkersSpawned; };
    game.tap(inConsole("Open"));
    game.press(botPage, "ToggleAutoPlayer");
    game.waitUntil("workers", [&] { return hired() >= 3; }, 120);
    game.picture("playing");

    game.press(botPage, "ToggleAutoPlayer");
    game.grant(CurrencyTypes::Gold, 1e6);
    const int before = hired();
    game.wait(10);
    EXPECT_EQ(hired(), before);

    game.press(botPage, "ToggleAutoPlayer");
    game.service<WorkerFactory>().ForceWorkerMaxDamage = true;
    game.waitUntil("three gates", [&] { return opened.size() >= 3; }, 1200);
    EXPECT_TRUE(opened[2].IsFinalGate);
    EXPECT_TRUE(ConsoleView::Find()->IsOpen());
    EXPECT_GT(game.service<IncomeGeneratorFactory>()[0].LevelIndex(), 0);

    game.back();
    game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
    game.backToLevel();
    EXPECT_EQ(game.level(), 4);
    game.waitUntil("workers in the next level", [&] { return hired() >= 2; }, 120);
    game.press(botPage, "ToggleAutoPlayer");
}

TEST(AutoPlayer, GetsPastBellsBombsAndChests) {
    Driver game(veteran(15));
    game.frameSeconds = 0.2;
    const auto& activations = game.record<ActivationFromUiEvent>();
    const auto& explosions = game.record<DareDiriExplodedOnTargetEvent>();
    const auto& chests = game.record<LevelChestTappedEvent>();
    const auto& treats = game.record<LevelTreatBoxTappedEvent>();
    const auto hasRung = [&] {
        return std::ranges::count(activations, ActivationObjectTypes::MetaObstacle,
                                  &ActivationFromUiEvent::ObjectType) > 0;
    };
    publish(GiveDareDiriEvent{.Level = 0, .SpawnPos = {3, 0}});
    game.service<WorkerFactory>().ForceWorkerMaxDamage = true;
    game.grant(CurrencyTypes::Gold, 1e60);
    publish(StartAutoPlayer{Asset<TollmarkAutoPlayerProfile>("settings/debug/autoplayer/Eager").get()});
    game.waitUntil(
        "all of them", [&] { return hasRung() && !explosions.empty() && !chests.empty() && !treats.empty(); }, 1200);
    game.waitUntil("the next level", [&] { return game.level() == 16; }, 1200);
    publish(StopAutoPlayer());
    game.backToLevel();
}

static void expectItLeaves(const std::string& name) {
    const GallerySample::Description& sample = *GallerySample::all().at(name);
    Driver game(sample.player);
    sample.show(game);
    game.waitFor(sample.panel);
    const double gems = game.wallet(CurrencyTypes::Gem);
    const OneNode bot;
    game.waitUntil(name + " to go", [&] { return game.whatIsHeld().empty(); }, 90);
    EXPECT_GE(game.wallet(CurrencyTypes::Gem), gems) << name;
}

TEST(AutoPlayer, LeavesWhatComesOverTheLevelAndBuysNothing) {
    for (const char* name : {"Popups_OfferInfo_TeaParty", "Popups_OfferInfo_Leaving", "Popups_RemoveAds_Question",
                             "Popups_BonusBoxAdWatch_GemWorker", "Popups_MultiRewards_Summary", "HUD_Cards"})
        expectItLeaves(name);
}

TEST(LongAutoPlayer, LeavesEveryPopup) {
    for (const auto& [name, sample] : GallerySample::all()) {
        const std::string panel = sample->panel.ToString();
        // The bot does not close some popups: they cover a screen transition or a purchase, or ask for a decision that
        // only a person can make.
        const bool isLeft = panel != "Popups/ScreenFader" && panel != "Popups/IAPPurchaseProgress" &&
                            panel != "Popups/AccountLinkingConflict" && !panel.starts_with("FTUE");
        if (!isLeft || sample->stays || !sample->show || panel.starts_with("MiniGame") || panel == "SplashScreen")
            continue;
        try {
            expectItLeaves(name);
        } catch (const std::exception& error) {
            ADD_FAILURE() << name << ": " << error.what();
        }
    }
}

// The bot makes little progress in later levels, but must never get stuck.
TEST(LongAutoPlayer, GoesOnForHours) {
    for (const int level : {3, 5, 8}) {
        Driver game({.level = level});
        game.frameSeconds = 0.2;
        publish(StartAutoPlayer{Asset<TollmarkAutoPlayerProfile>("settings/debug/autoplayer/Eager").get()});
        const auto& hired = game.record<PurchaseWorkerEvent>();
        for (int hour = 1; hour <= 3; ++hour) {
            const size_t before = hired.size();
            game.wait(3600);
            EXPECT_GT(hired.size(), before + 4) << "level " << level << ", hour " << hour;
        }
        publish(StopAutoPlayer());
    }
}

TEST(AutoPlayer, SurvivesAMergeByHandInMidMove) {
    for (const bool walkerIsTaken : {true, false}) {
        Driver game;
        const Ref<WorkerInstanceBase> walker = &addWorker(game, 2), goal = &addWorker(game, 2);
        const Ref<WorkerInstanceBase> third = &addWorker(game, 2);
        const OneNode bot("MergeWorkers");
        game.waitUntil("a walk", [&] { return game.service<AutoPlayerActions>().IsBusy(); });
        const auto normal = WorkerTypes::Normal;
        ASSERT_TRUE(game.service<WorkerMergeResolutionHandler>().TryMergeWorkers((walkerIsTaken ? walker : goal)->Id(),
                                                                                 normal, third->Id(), normal));
        game.wait(1);
        const WorkerInstanceBase& left = walkerIsTaken ? *goal : *walker;
        EXPECT_EQ(left.LevelIndex(), 2);
        EXPECT_EQ(ToGridVector(left.ModelWorldPosition()), left.Pos());

        addWorker(game, 2);
        game.waitUntil("the bot to go on", [&] { return game.service<WorkerFactory>().TotalActiveWorkers() == 1; });
    }
}

TEST(AutoPlayer, SendsTheStrongestIdleWorkerToABuildingFirst) {
    ContentTexts level = oneLevel(R"("#EEEEE#", "#EEEEE#", "o....11", "o....11", ".......", "o......")");
    std::string& map = level["levels/Only.json"];
    map.insert(map.find("\"o\": {"),
               R"("1": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge"}}, )");
    Driver game({.content = level});
    const WorkerInstanceBase &weak = addWorker(game, 0), &strong = addWorker(game, 1);
    for (int i = 0; i < 2; ++i) game.service<WorkerFactory>()[i].ResetTarget();
    const OneNode bot("MoveWumbleToObstacle");
    game.waitUntil("work", [&] { return weak.TargetPos() || strong.TargetPos(); });
    EXPECT_FALSE(weak.TargetPos());
    EXPECT_GE(strong.TargetPos().value().x, 5);
    game.waitUntil("more work", [&] { return weak.TargetPos().has_value(); });
    EXPECT_NE(weak.Pos(), strong.Pos());
    EXPECT_EQ((*weak.TargetPos() - weak.Pos()).sqrMagnitude(), 1);
}

TEST(AutoPlayer, ItsFingerTakesItsTimeAndPressesOnce) {
    Driver game;
    auto& finger = game.service<AutoPlayerInputSystem>();
    const Vec2 screen = Screen::current().size();
    const float speed = 150 * 2 / (1080 / screen.x + 1920 / screen.y);
    const Vec2 start = AutoPlayerInputSystem::MidScreenPosition(), target = start + Vec2{0, 2 * speed};
    finger.SetHandAtPosition(start);
    const Task<> dropped = finger.MoveHandToPositionOverTimeAndClick(start);
    const Task<> click = finger.MoveHandToPositionOverTimeAndClick(target);
    game.wait(1.9);
    game.picture("hand");
    EXPECT_FALSE(Pointer::current().held());
    game.wait(0.3);
    EXPECT_TRUE(Pointer::current().held());
    EXPECT_EQ(Pointer::current().position(), target);
    finger.ReleaseAtPosition(target);
    game.frame();
    EXPECT_FALSE(Pointer::current().held());
}

TEST(AutoPlayer, TurnsTheTutorialOffButTapsThroughASectionThatIsRunByHand) {
    Driver game({.level = 3, .isGuided = true});
    auto& tutorial = game.service<FTUEService>();
    const OneNode bot("CompleteFTUEStep");
    EXPECT_FALSE(FTUEService::FTUEEnabled || tutorial.FTUEActive());
    FTUEService::FTUEEnabled = true;
    tutorial.RunFTUE(FTUESectionId::StoreTutorial, true, false);
    game.waitFor(TollmarkPanelIds::POPUP_MULTIREWARDS, 90);  // the reward of the free chest, which is three taps away
}
